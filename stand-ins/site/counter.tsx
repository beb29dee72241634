/*
 * Draws a page for a store's staff: chats with shoppers, wholesale approvals, sent mail and a
 * choice of chat faults. Everything shown comes from `pageData`, which `syncPageData` replaces as
 * a whole with the backend's answer before it draws again. Buttons and forms never edit that data
 * themselves. They send a change to the backend, and a timer fetches what has happened elsewhere.
 */
import { mount, redraw } from '../../src/view/redraw'
import type { StaffPageData } from '../backend/staff-page'

const DATA_ADDRESS = 'http://127.0.0.1:3001/counter'

/**
 * Empty lists let the page draw before the first answer arrives. The empty `chatFault` matches the
 * button 'It works'.
 */
let pageData: StaffPageData = {
  chats: [],
  giftCards: [],
  shoppers: [],
  emails: [],
  chatFault: '',
}

/** Sends a change to the backend, if one is given, and loads the page's data again. */
async function syncPageData(change?: Record<string, string>) {
  // Without a change the second argument is `undefined`, and `fetch` sends a GET. With one, the
  // entries go as form fields in a POST, and their names tell the kinds of change apart: a reply
  // has `customer`, `storeId` and `text`, an approval only `customer`.
  const response = await fetch(
    DATA_ADDRESS,
    change && { method: 'POST', body: new URLSearchParams(change) },
  )
  // A POST is answered with the page's data too, so a change shows without a second request.
  pageData = await response.json()
  redraw()
}

function Chat({ customer, name, storeId, storeName, messages }: StaffPageData['chats'][number]) {
  const send = (event: SubmitEvent) => {
    event.preventDefault()
    const form = event.target as HTMLFormElement
    // Spaces alone become an empty text, which is not sent, though the form is still cleared.
    const text = String(new FormData(form).get('text')).trim()
    if (text) void syncPageData({ customer, storeId, text })
    form.reset()
  }
  return (
    <section class="talk" aria-label={name}>
      <h2>{name}</h2>
      <span>{storeName}</span>
      <ol>
        {messages.map(({ content, isOurs }, index) => (
          <li key={index} class={isOurs ? 'ours' : ''}>
            {content}
          </li>
        ))}
      </ol>
      <form onSubmit={send}>
        <input name="text" aria-label={`Answer ${name}`} placeholder="Answer" autocomplete="off" />
        <button type="submit" class="site">
          Send
        </button>
      </form>
    </section>
  )
}

/** The faults that developers can turn on for the chat, with the titles of the buttons. */
const CHAT_FAULTS = {
  '': 'It works',
  cut: 'Nobody picks up',
  silent: 'It picks up and says nothing',
}

// `pageData` has to be read inside this function, which runs again at a redraw. Read outside, it
// would stay the empty first object.
mount(() => {
  const { chats, giftCards, shoppers, emails, chatFault } = pageData
  return (
    <>
      <section>
        <h2>The chat’s line</h2>
        <p class="line">
          {Object.entries(CHAT_FAULTS).map(([kind, title]) => (
            <button
              key={kind}
              type="button"
              class={`site ${kind === chatFault ? '' : 'quiet'}`}
              aria-pressed={kind === chatFault}
              onClick={() => syncPageData({ chatFault: kind })}
            >
              {title}
            </button>
          ))}
        </p>
        {chats.length === 0 && <p>Nobody has written yet.</p>}
      </section>
      {chats.map(chat => (
        <Chat key={chat.customer + chat.storeId} {...chat} />
      ))}
      <section class="mail">
        <h2>Wholesale</h2>
        {shoppers.map(({ customer, name, isWholesaler }) => (
          <p key={customer}>
            <b>{name}</b>{' '}
            <button
              type="button"
              class="site quiet"
              disabled={isWholesaler}
              onClick={() => syncPageData({ customer })}
            >
              {isWholesaler ? 'Approved' : 'Approve'}
            </button>
          </p>
        ))}
      </section>
      <section class="mail">
        <h2>Mail</h2>
        {emails.map(({ name, email, text }, index) => (
          <p key={index}>
            <b>{name}</b> {email}
            <br />
            {text}
          </p>
        ))}
        {giftCards.map(({ code, recipientName, email, notes }) => (
          <p key={code}>
            A gift card for <b>{recipientName}</b> {email}: <b>{code}</b>
            <br />
            {notes}
          </p>
        ))}
        {!emails.length && !giftCards.length && <p>No mail yet.</p>}
      </section>
    </>
  )
}, document.getElementById('counter')!)

// The first load should not wait for the timer's first second.
void syncPageData()
// The timer passes no argument, so these calls only read and never send a change.
setInterval(syncPageData, 1_000)
