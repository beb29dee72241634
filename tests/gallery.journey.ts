/*
 * Checks small views, such as pop-ups, toasts, modals and forms, on the gallery page. The extended
 * test opens that page before the steps begin. The tests that use journey directly open the
 * merchant's site first, because they need the gallery in a frame, or our style sheet beside a
 * foreign one. The helpers click a button by its name, find a toast by its id, and tell by its
 * text which element has the focus.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { journey } from './journey'

/**
 * Some names begin alike, as Error and Error that stays. Without the exact match, a click on Error
 * would find both buttons and fail.
 */
const clickButton = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).click()
const toast = (page: Page) => page.locator('#popup-message')
/**
 * If nothing has the focus, the active element is the body, and this gives the text of the whole
 * page.
 */
const getFocusedText = (page: Page) => page.evaluate(() => document.activeElement?.textContent)

/** A test that begins on a page with an example of each small view, like buttons, slides and pop-ups. */
const test = journey.extend<{ page: Page }>({
  page: async ({ page, servers }, use) => {
    await page.goto(`${servers.widgets.origin}/gallery/`)
    await use(page)
  },
})

test('a pop-up takes the focus, keeps it and returns it when it closes', async ({ page }) => {
  await clickButton(page, 'Question')
  const question = page.getByRole('alertdialog', { name: 'Delete Card' })
  // The first text is read before any key is pressed. Then Tab goes from No to Yes, the second Tab
  // from Yes round to No, and Shift+Tab from No back round to Yes.
  const focusedTexts: unknown[] = [await getFocusedText(page)]
  for (const key of ['Tab', 'Tab', 'Shift+Tab']) {
    await page.keyboard.press(key)
    focusedTexts.push(await getFocusedText(page))
  }
  expect(focusedTexts).toEqual(['No', 'Yes', 'No', 'Yes'])

  await page.keyboard.press('Enter')
  // A count doesn't wait, so the pop-up has to be gone as soon as the key is handled. Enter has
  // pressed Yes, which had the focus, and so the answer is true.
  expect(await question.count()).toBe(0)
  expect(await getFocusedText(page)).toBe('Question')
  await page.getByText('Last answer: true').waitFor()

  // This key also proves that the focus is really back: it presses the button Question, which
  // opens the pop-up again. Escape then closes it without an answer.
  await page.keyboard.press('Enter')
  await question.waitFor()
  await page.keyboard.press('Escape')
  expect(await question.count()).toBe(0)
  await page.getByText('Last answer: undefined').waitFor()
})

journey(
  'in a frame as high as its content, messages show in the visible part',
  async ({ page, servers }) => {
    await page.goto(servers.site.origin)
    // The frame is 5000 pixels high in a window of 800. A message in the middle of the frame would
    // lie at about 2500, far below what the shopper sees.
    await page.evaluate(address => {
      document.body.innerHTML = `<iframe src="${address}" width="900" height="5000"></iframe>`
    }, `${servers.widgets.origin}/gallery/`)
    const framed = page.frameLocator('iframe')
    for (const [name, message] of [
      ['Question', '.pm-popup'],
      ['Error that stays', '#popup-message'],
    ] as const) {
      await framed.getByRole('button', { name, exact: true }).waitFor()
      // Scrolls a little, so that the visible part doesn't begin at the top of the frame.
      await page.evaluate(() => scrollTo(0, 100))
      await framed.getByRole('button', { name, exact: true }).click()
      const isInView = async () => {
        // The box is measured from the top of the outer window, also for an element in a frame, so
        // y tells whether the message is on the screen. The limit of 700 leaves 100 of the
        // window's 800 pixels below its upper edge, and the height excludes a collapsed message.
        const { y, height } = (await framed.locator(message).boundingBox())!
        return y > 0 && y < 700 && height > 30
      }
      await expect.poll(isInView).toBe(true)
      // The frame becomes shorter, and then taller again, while the message is open.
      for (const height of [1200, 5000]) {
        await page.locator('iframe').evaluate((frame, height) => {
          frame.setAttribute('height', String(height))
        }, height)
        await expect.poll(isInView).toBe(true)
      }
      await page.keyboard.press('Escape')
    }
  },
)

test('a form in a pop-up stays open until its input is valid', async ({ page }) => {
  await clickButton(page, 'Form in a pop-up')
  await page.keyboard.press('End')
  await clickButton(page, 'Save')
  await page.getByText('Please Enter First and Last Name').waitFor()

  // The suggestions of the maps script lie above the pop-up and can be tapped.
  await page.evaluate(() => {
    // The list belongs to the body, so a tap on it is a tap outside the pop-up, which must not
    // close it. The field that is filled next exists only if the pop-up has stayed open. If the
    // pop-up covered the list, the click would time out.
    const list = document.createElement('div')
    list.className = 'pac-container'
    list.textContent = 'Ada Byron'
    list.style.cssText = 'position: absolute; inset: 45% 45%; background: white'
    list.onclick = () => list.remove()
    document.body.append(list)
  })
  await page.locator('.pac-container').click()

  await page.getByLabel('Name', { exact: true }).fill('Ada Byron')
  await clickButton(page, 'Save')
  await page.getByText('Last answer: Ada Byron').waitFor()
})

test('only the newest toast shows, and a swipe closes only the swiped one', async ({ page }) => {
  // Reading the text fails while the locator finds more than one toast, so the poll succeeds only
  // once a single one is left.
  await clickButton(page, 'Error')
  await clickButton(page, 'Error')
  await clickButton(page, 'Success')
  await expect.poll(() => toast(page).textContent()).toBe('Added to your cart')

  await clickButton(page, 'Error that stays')
  await expect.poll(() => toast(page).textContent()).toContain('declined')
  await toast(page).hover() // waits until the toast stops moving
  const { x, y } = (await toast(page).boundingBox())!
  // Playwright has no call for a swipe, so the touches go to the browser through its DevTools
  // protocol, which works in Chromium only.
  const touch = await page.context().newCDPSession(page)
  // The distance counts from the start of the swipe, not from the last point: 0, 20, 50 and 90 put
  // the finger 20, 40, 70 and 110 pixels right of the toast's left edge. Without a distance there
  // is no touch point, as the end of a touch requires.
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', moved?: number) =>
    touch.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: moved === undefined ? [] : [{ x: x + 20 + moved, y: y + 15 }],
    })
  // The next message opens while the swiped one still slides out, which takes half a second.
  await page.getByRole('button', { name: 'Warning' }).evaluate((button: HTMLElement) => {
    // The click comes from within the page, because a command from the test could arrive after the
    // slide is over. The observer stops before it clicks: the class is still there, so a further
    // change would click again.
    new MutationObserver((_, changes) => {
      if (!document.querySelector('.animateRight')) return
      changes.disconnect()
      button.click()
    }).observe(document.body, { subtree: true, attributeFilter: ['class'] })
  })
  await send('touchStart', 0)
  for (const moved of [20, 50, 90]) await send('touchMove', moved)
  await send('touchEnd')
  await expect.poll(() => toast(page).textContent()).toContain('Snow')
  // After 700 milliseconds the slide of half a second is over. If the end of the old toast also
  // removed the new one, the text would be gone by now.
  await page.waitForTimeout(700)
  expect(await toast(page).textContent()).toContain('Snow')
})

test('a lasting error moves the content that it would cover, until it is closed', async ({
  page,
}) => {
  await clickButton(page, 'Error that stays')
  // Reads the padding from the element's own style attribute, not the computed one. Where none is
  // set, the result is NaN, which the end of this test expects after the toast is closed.
  const padding = () =>
    page.locator('#gallery-answer').evaluate(({ style }) => Number.parseFloat(style.paddingTop))
  const { height } = (await toast(page).boundingBox())!
  // The content moves by 10 pixels less than the toast is high: 50 for a toast of 60. With 0
  // digits, the two may differ by less than half a pixel.
  expect(await padding()).toBeCloseTo(height - 10, 0)
  await page.locator('.toast-close-button').click()
  await toast(page).waitFor({ state: 'detached' })
  expect(await padding()).toBeNaN()
})

test('a button shows whether its panel is open, and a text appears once its picture has loaded', async ({
  page,
}) => {
  await clickButton(page, 'Open')
  await page.locator('.button-stable', { hasText: 'Close' }).click()
  await page.getByRole('button', { name: 'Open', exact: true }).waitFor()
  await page.getByText('Here with its picture').waitFor()
  await page.getByText('1 loaded').waitFor()
})

test('the quantity list of a product ends at its stock', async ({ page }) => {
  const piece = page.locator('.gallery-piece', {
    hasText: 'Maison Delorvaux Brut - 1.5L Bottle',
  })
  await piece.getByRole('combobox').click()
  await expect.poll(() => piece.getByRole('option').count()).toBe(12)
  await piece.getByRole('option', { name: '7', exact: true }).click()
  await expect.poll(() => piece.getByRole('combobox').textContent()).toBe('7')
})

test('only one modal opens at a time, and a tap beside it closes it unless it must be answered', async ({
  page,
}) => {
  // Collected from before the first click, so that no message is missed. The comparison with the
  // whole list also shows that there was no other error until then.
  const errors: string[] = []
  page.on('console', line => line.type() === 'error' && errors.push(line.text()))
  const modal = page.getByRole('dialog')

  await clickButton(page, 'Modal')
  await clickButton(page, 'A second modal')
  await expect.poll(() => errors).toEqual(['Only one modal can be opened!'])
  await clickButton(page, 'Saturday')
  await clickButton(page, 'Deliver')
  await page.getByText('Deliver on Saturday?').waitFor()
  // Escape closes only the question. If it closed the modal too, the focus would go back to the
  // button Modal and not to Deliver.
  await page.keyboard.press('Escape')
  expect(await getFocusedText(page)).toBe('Deliver')
  await page.mouse.click(5, 5)
  expect(await modal.count()).toBe(0)
  expect(await getFocusedText(page)).toBe('Modal')

  await clickButton(page, 'Modal that stays')
  // Neither Escape nor a tap beside this modal may close it, so the test has to answer No.
  await page.keyboard.press('Escape')
  await page.mouse.click(5, 5)
  expect(await modal.count()).toBe(1)
  await modal.getByRole('button', { name: 'No' }).click()
  expect(await modal.count()).toBe(0)
})

test('the spinner blocks the page and disappears by itself', async ({ page }) => {
  // The test controls the clock: the spinner shows for two seconds.
  await page.clock.install()
  // The clock can only be moved forward, hence the added minute. From here on the page's timers
  // stand still until runFor, so the spinner can't end while the keys are pressed.
  await page.clock.pauseAt(Date.now() + 60_000)
  await clickButton(page, 'Spinner')
  // Enter would press the button Spinner again if it still had the focus, and Escape closes other
  // views. Neither may have an effect here.
  await page.keyboard.press('Enter')
  await page.keyboard.press('Escape')
  const loading = page.getByRole('status', { name: 'Loading' })
  expect(await loading.count()).toBe(1)
  await page.clock.runFor(2000)
  expect(await loading.count()).toBe(0)
  expect(await getFocusedText(page)).toBe('Spinner')
})

test('a form shows its errors, focuses the first one, and is sent once it is valid', async ({
  page,
}) => {
  // The exact match is needed because Password is also the beginning of Password validation.
  const fill = async (values: Record<string, string>) => {
    for (const [label, value] of Object.entries(values))
      await page.getByLabel(label, { exact: true }).fill(value)
  }
  const errors = () => page.locator('form .validation-errors').allTextContents()

  expect(await errors()).toEqual([])
  // Each field is wrong in its own way: the full name is left empty, ada is no e-mail address, abc
  // has 3 of 6 characters, and abd differs from abc. The focus goes to the name, the first of
  // them.
  await fill({ Email: 'ada', Password: 'abc', 'Password validation': 'abd' })
  await clickButton(page, 'Sign Up')
  expect(await page.evaluate(() => document.activeElement?.getAttribute('name'))).toBe('name')
  await expect
    .poll(errors)
    .toEqual([
      'This field is required',
      'Please enter a valid e-mail',
      'Please use at least 6 characters',
      'The passwords should match',
    ])

  await fill({ 'Full name': 'Ada', Email: 'ada@example.com', Password: 'abcdef' })
  // There was no second click on Sign Up: after the first one, the errors follow the typing. Ada
  // is only one name, and abcdef is long enough but differs from the abd that is still in the
  // other field.
  await expect.poll(errors).toEqual(['First and last name', 'The passwords should match'])
  await fill({ 'Full name': 'Ada Byron', 'Password validation': 'abcdef' })
  await clickButton(page, 'Sign Up')
  await expect.poll(() => toast(page).textContent()).toBe('Welcome!')
})

journey(
  'our style sheets and the merchant’s do not change each other’s elements',
  async ({ page, servers }) => {
    await page.goto(servers.site.origin)
    // Elements directly in the content are the merchant's, those in pm-view are ours. Both sides
    // use the classes fa and pm-btn, and the merchant's rules for the content match our elements
    // too, so each side could spoil the other.
    await page.setContent(`
    <link rel="stylesheet" href="${servers.widgets.origin}/styles/widget_elements.css">
    <style>
      header { position: sticky; display: flex; height: 9px }
      td { border: 9px solid red }
      .content button { background: black; text-transform: uppercase; height: 9px }
      .content div { color: red }
      .content h2 { color: red; margin: 40px; float: left; max-width: 9px }
    </style>
    <div class="content">
      <i class="fa fa-heart"></i> <b class="toast">Toast</b> <button class="pm-btn">Theirs</button>
      <div class="pm-view">
        <header>Step 1</header> <table><td>Italy</td></table>
        <h2>Ours</h2> <button class="pm-btn">Buy</button> <i class="fa fa-no-such-icon"></i>
      </div>
    </div>`)
    // Compares computed values, because what counts is which rule wins. The names are passed as
    // one list, as evaluate takes a single argument for the page, and the values come back in the
    // same order.
    const getStyles = (selector: string, ...names: string[]) =>
      page
        .locator(selector)
        .evaluate(
          (element, all) => all.map(name => getComputedStyle(element).getPropertyValue(name)),
          names,
        )

    // First the merchant's elements: the icon gets no mask, the text stays inline, and the button
    // keeps its 9 pixels and square corners.
    expect(await getStyles('.content > .fa', 'mask-image')).toEqual(['none'])
    expect(await getStyles('.content > .toast', 'display')).toEqual(['inline'])
    expect(await getStyles('.content > .pm-btn', 'height', 'border-radius')).toEqual(['9px', '0px'])
    // Now our own elements. A margin of 40 pixels, red text or a height of 9 pixels would mean
    // that a merchant's rule has won.
    expect(await getStyles('.pm-view h2', 'margin', 'color')).toEqual(['0px', 'rgb(31, 31, 31)'])
    expect(await getStyles('.pm-view h2', 'float', 'max-width')).toEqual(['none', 'none'])
    expect(await getStyles('.pm-view header', 'position', 'display')).toEqual(['static', 'block'])
    expect(await getStyles('.pm-view td', 'border-width')).toEqual(['0px'])
    expect(await getStyles('.pm-view .pm-btn', 'height', 'text-transform')).toEqual([
      '48px',
      'none',
    ])
    // The backend names the icons. An unknown name must not show as a black square.
    expect(await getStyles('.pm-view .fa', 'mask-image')).toEqual([
      expect.stringContaining('gradient'),
    ])
  },
)
