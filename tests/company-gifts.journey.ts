import { expect } from 'vitest'
import { PROVIDENCE_ID } from '../stand-ins/backend/shop/stores'
import { addShopperJune } from '../stand-ins/known-shopper'
import { journey } from './journey'
import { signInAt } from './sign-in'

const RECIPIENT_COUNT = 300

/** A CSV file as a European spreadsheet saves it: with semicolons, line breaks in cells and Latin-1. */
function createRecipientFile() {
  const guests = Array.from(
    { length: RECIPIENT_COUNT },
    (_, place) =>
      `Zoë ${place + 1};;;"${place + 1} Elm St, Providence, RI 02903";"Cheers;\r\nto you"`,
  )
  const text = ['name;email;phone_number;address;gift_note', ...guests].join('\r\n')
  return { name: 'guests.csv', mimeType: 'text/csv', buffer: Buffer.from(text, 'latin1') }
}

journey(
  'a company orders a bottle for each of 300 people, and corrects three addresses',
  async ({ page, servers }) => {
    const june = addShopperJune(servers.backend)
    await page.goto(`${servers.site.origin}/shop/company.html`)
    await page.getByRole('button', { name: 'Login / Sign Up' }).click()
    const account = page.frameLocator('#pellmora-customer-profile-iframe')
    await signInAt(account)

    const shelf = page.frameLocator('#pellmora-containers-iframe')
    await shelf
      .getByRole('button', { name: 'Add Cellers Vilamarc Cava Brut Nature to the cart' })
      .click()
    await page.getByRole('tab', { name: /1 Product/ }).waitFor()
    await page.getByRole('button', { name: 'Continue' }).click()
    await page.getByLabel('Upload Recipients (.csv file)').setInputFiles(createRecipientFile())
    await page.getByText(`${RECIPIENT_COUNT} Recipients`, { exact: true }).first().waitFor()
    // A step back leads to the step before, and doesn't leave the page.
    await page.goBack()
    await page.getByRole('heading', { name: 'ADD RECIPIENTS' }).waitFor()
    await page.getByRole('button', { name: 'Continue' }).click()

    const guests = page.locator('.recipient')
    for (const guest of [2, 14, 40]) {
      const form = page.getByRole('region', { name: `Zoë ${guest}`, exact: true })
      while (!(await form.count())) await guests.last().scrollIntoViewIfNeeded()
      await form.getByPlaceholder('City').fill('Newport')
      if (guest < 40) await form.getByRole('button', { name: 'Update' }).click()
    }
    // There is a "Continue" button above the long list, and one below it. This is the one below.
    await page.getByRole('button', { name: 'Continue' }).last().click()
    await page.getByText('$4,947.00').waitFor()
    // A price rises after the gift went into the cart: the order is refused once, and placed at the
    // new price.
    servers.backend.database.getOption('vilamarc-cava', 'vilamarc-cava-750ml-pvd').price = 17_49
    await page.getByRole('button', { name: 'Place Order' }).click()
    await page.getByText('is now $17.49').waitFor()
    await page.getByText('$5,247.00').waitFor()
    await page.getByRole('button', { name: 'Place Order' }).click()
    await page.getByText('THANK YOU').waitFor()

    const [{ record, gifts, total }] = june.corporateOrders as [(typeof june.corporateOrders)[0]]
    expect([gifts, total]).toEqual([['1 vilamarc-cava'], 5247])
    const moved = record.recipients!.filter(({ address }) => address?.city === 'Newport')
    expect(moved.map(({ name }) => name)).toEqual(['Zoë 2', 'Zoë 14', 'Zoë 40'])
    expect(record.recipients![0]!.gift_note).toBe('Cheers;\r\nto you')
    // The gift isn't for June, so it doesn't stay in her own cart.
    await expect.poll(() => june.carts.get(PROVIDENCE_ID)).toEqual([])
  },
)
