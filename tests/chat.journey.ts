/*
 * Follows a shopper through the chat on a merchant's page: as a guest who can only leave an
 * e-mail, signed in with a live connection, and after a session has expired. The tests act in the
 * chat and account frames and at the same time control the backend: they refuse calls, cut and
 * heal the connection, and send messages as the store. Faults stay in force until `heal`, so the
 * order of break, typing and heal decides what each step proves. What must not get lost is text:
 * typed, waiting or sent during a cut.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import type { WIDGETS } from '../src/pages/widgets'
import type { BaseWidget } from '../src/widgets/base-widget'
import { PROVIDENCE_ID } from '../stand-ins/backend/shop/stores'
import { addShopperJune, JUNES_EMAIL } from '../stand-ins/known-shopper'
import { SHOPPER_JUNE } from '../stand-ins/shoppers'
import { tabTo } from './by-keyboard'
import { journey } from './journey'

/** Our global on the merchant's page. */
interface PageGlobals {
  pellmoraWidget: typeof WIDGETS
}

/**
 * The caller must have opened the form already. This doesn't wait for the end of the sign-in, so
 * callers wait for something that only a signed-in shopper sees.
 */
async function signIn(page: Page) {
  const account = page.frameLocator('#pellmora-customer-profile-iframe')
  await account.getByText('Continue with Email').click()
  await account.getByPlaceholder('Email *').fill(JUNES_EMAIL)
  await account.getByText('Next').click()
  await account.getByPlaceholder('Password *').fill(SHOPPER_JUNE.password)
  await page.keyboard.press('Enter')
}

journey(
  'a guest can send an e-mail, and a signed-in shopper can chat',
  async ({ page, servers }) => {
    const { chat: chatServer, faults, database } = servers.backend
    const june = addShopperJune(servers.backend)
    await page.goto(`${servers.site.origin}/shop/chat.html`)
    // The frame is in the page before the chat is opened, when it may not be visible yet. So the
    // test waits for its presence only.
    await page.locator('#pellmora-chat-iframe').waitFor({ state: 'attached' })
    await page.getByRole('button', { name: 'Ask us' }).press('Enter')
    const chat = page.frameLocator('#pellmora-chat-iframe')

    // The refusal is set up before anything is typed, but takes effect only when the form is sent.
    faults.refuse('chat.newEmailMessage', { result: 1, description: 'Our mailbox is full.' })
    await tabTo(page, 'Your name')
    await page.keyboard.type('June')
    await page.keyboard.press('Enter')
    await chat.getByText('Please include both first and last name').waitFor()
    // The focus stays in the refused field, so this is appended to "June". The spaces around it
    // test the trimming: the backend must get "June Calloway".
    await page.keyboard.type(' Calloway ')
    await page.keyboard.press('Enter')
    await page.keyboard.type(JUNES_EMAIL)
    await page.keyboard.press('Enter')
    await page.keyboard.type('Do you ship ice?')
    await tabTo(page, 'Send')
    await page.keyboard.press('Enter')
    await chat.getByText('Our mailbox is full.').waitFor()
    expect(database.guestMessages).toEqual([])
    faults.heal()
    // The focus is still on "Send" and the form still filled in, so Enter alone sends the same
    // message again.
    await page.keyboard.press('Enter')
    await chat.locator('.toast').getByText('Your message has been sent').waitFor()
    const sender = { storeId: PROVIDENCE_ID, name: 'June Calloway', email: JUNES_EMAIL }
    expect(database.guestMessages).toEqual([{ ...sender, text: 'Do you ship ice?' }])
    const field = chat.getByPlaceholder('Type your message here')
    // The field is emptied only after a success, so that a refused message needn't be typed again.
    await expect.poll(() => field.inputValue()).toBe('')

    await chat.getByRole('button', { name: 'login' }).click()
    await signIn(page)

    const messages = chat.getByRole('log')
    const pendingNote = chat.getByText('sent as soon as')
    await messages.getByText('What are you cooking tonight?').waitFor()
    await tabTo(page, 'Type something')
    // After a message the focus stays in the text field.
    await page.keyboard.type('Something #red')
    await page.keyboard.press('Enter')
    await messages.getByRole('article').first().waitFor()
    // During the cut the store writes first and June twice. Her messages must wait in the note and
    // not appear in the log, as if they had been sent.
    chatServer.break('cut')
    chatServer.sendFromStore(june, PROVIDENCE_ID, 'We keep one for you.')
    await page.keyboard.type('Two, please.')
    await page.keyboard.press('Enter')
    await page.keyboard.type('Or three?')
    await page.keyboard.press('Enter')
    await pendingNote.filter({ hasText: 'Your 2 messages' }).waitFor()
    // `getByText` ignores case and accepts a part of a text, so this would find "Two, please.".
    expect(await messages.getByText('please').count()).toBe(0)
    chatServer.heal()
    await messages.getByText('Or three?').waitFor()
    await pendingNote.waitFor({ state: 'detached' })
    const texts = await messages.getByRole('listitem').locator('> p').allTextContents()
    // The store's message comes first because June's two reached the server only after `heal`.
    // They must keep the order in which she typed them.
    expect(texts.slice(-3)).toEqual(['We keep one for you.', 'Two, please.', 'Or three?'])

    // 300 quick messages must not send 300 `conversationChange` events to the merchant's page.
    const counter = await page.evaluateHandle(() => {
      const count = { events: 0 }
      const { BaseWidget } = (globalThis as unknown as PageGlobals).pellmoraWidget
      const widget = BaseWidget.getRegisteredWidgets().find(other => other.widgetName === 'Chat')
      ;(widget as BaseWidget<'Chat'>).on('conversationChange', () => count.events++)
      return count
    })
    for (let bottle = 1; bottle <= 300; bottle++)
      chatServer.sendFromStore(june, PROVIDENCE_ID, `Bottle ${bottle}`)
    // Once the last message shows, the whole burst has arrived. The count must then be above 0,
    // which proves that the listener works, and below 150, half the number of messages.
    await messages.getByText('Bottle 300').waitFor()
    await expect.poll(() => counter.evaluate(({ events }) => events)).toBeGreaterThan(0)
    expect(await counter.evaluate(({ events }) => events)).toBeLessThan(150)

    // After the sign-out the chat no longer shows the shopper's messages.
    await page.keyboard.press('Escape')
    await page.getByRole('button', { name: 'Profile' }).click()
    const account = page.frameLocator('#pellmora-customer-profile-iframe')
    await account.getByText('Logout').click()
    await chat.getByText('Leave a Message').first().waitFor({ state: 'attached' })
    // Hiding the messages isn't enough: the sign-out must also close the connection to the chat
    // server.
    await expect.poll(() => chatServer.connectionCount).toBe(0)
  },
)

journey(
  'a shopper whose session expires during a chat signs in again, and loses no text',
  async ({ page, servers, context }) => {
    addShopperJune(servers.backend)
    await page.goto(`${servers.site.origin}/shop/chat.html`)
    await page.locator('#pellmora-chat-iframe').waitFor({ state: 'attached' })
    await page.getByRole('button', { name: 'Ask us' }).press('Enter')
    const chat = page.frameLocator('#pellmora-chat-iframe')
    await chat.getByRole('button', { name: 'login' }).click()
    await signIn(page)

    const field = chat.getByPlaceholder('Type something')
    await chat.getByText('What are you cooking tonight?').waitFor()
    const { chat: chatServer } = servers.backend
    // With the connection cut, the first text is sent but stays pending, and the second is only a
    // draft in the field. Both must survive the new sign-in, each in its own way.
    chatServer.break('cut')
    await field.fill('Two, please.')
    await field.press('Enter')
    await chat.getByText('sent as soon as').waitFor()
    await field.fill('And a bottle of')
    // The cookies go before the connection is healed, so the chat comes back without a session and
    // has to offer the login.
    await context.clearCookies()
    chatServer.heal()
    await chat.getByRole('button', { name: 'login' }).click()
    await signIn(page)
    await chat.getByRole('log').getByText('Two, please.').waitFor()
    expect(await field.inputValue()).toBe('And a bottle of')

    // The conversation can be long, so on the next page it loads only when the shopper opens the chat.
    servers.backend.requests.length = 0
    await page.reload()
    // The chat must have connected before the next check. Right after a reload, "not loaded" would
    // be true in any case.
    await expect.poll(() => chatServer.connectionCount).toBe(1)
    const isLoaded = () =>
      servers.backend.requests.some(({ operation }) => operation === 'chat.newConversation')
    expect(isLoaded()).toBe(false)
    await page.getByRole('button', { name: 'Ask us' }).press('Enter')
    await chat.getByRole('log').getByText('Two, please.').waitFor()
    expect(isLoaded()).toBe(true)
  },
)
