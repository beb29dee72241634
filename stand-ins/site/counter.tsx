import { mount, refresh } from '../../src/view/refresh'
import type { CounterPageData } from '../backend/counter'

const COUNTER = 'http://127.0.0.1:3001/counter'

let counter: CounterPageData = { talks: [], gifts: [], wholesalers: [], emails: [], trouble: '' }

async function sendRequest(change?: Record<string, string>) {
  const response = await fetch(
    COUNTER,
    change && { method: 'POST', body: new URLSearchParams(change) },
  )
  counter = await response.json()
  refresh()
}

function Talk({ customer, name, store, storeName, messages }: CounterPageData['talks'][number]) {
  const send = (event: SubmitEvent) => {
    event.preventDefault()
    const form = event.target as HTMLFormElement
    const text = String(new FormData(form).get('text')).trim()
    if (text) void sendRequest({ customer, store, text })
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

const CHAT_STATES = {
  '': 'It works',
  cut: 'Nobody picks up',
  silent: 'It picks up and says nothing',
}

mount(() => {
  const { talks, gifts, wholesalers, emails, trouble } = counter
  return (
    <>
      <section>
        <h2>The chat’s line</h2>
        <p class="line">
          {Object.entries(CHAT_STATES).map(([kind, title]) => (
            <button
              key={kind}
              type="button"
              class={`site ${kind === trouble ? '' : 'quiet'}`}
              aria-pressed={kind === trouble}
              onClick={() => sendRequest({ trouble: kind })}
            >
              {title}
            </button>
          ))}
        </p>
        {talks.length === 0 && <p>Nobody has written yet.</p>}
      </section>
      {talks.map(talk => (
        <Talk key={talk.customer + talk.store} {...talk} />
      ))}
      <section class="mail">
        <h2>Wholesale</h2>
        {wholesalers.map(({ customer, name, isWholesaler }) => (
          <p key={customer}>
            <b>{name}</b>{' '}
            <button
              type="button"
              class="site quiet"
              disabled={isWholesaler}
              onClick={() => sendRequest({ customer })}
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
        {gifts.map(({ code, to, email, notes }) => (
          <p key={code}>
            A gift card for <b>{to}</b> {email}: <b>{code}</b>
            <br />
            {notes}
          </p>
        ))}
        {!emails.length && !gifts.length && <p>No mail yet.</p>}
      </section>
    </>
  )
}, document.getElementById('counter')!)

void sendRequest()
setInterval(sendRequest, 1_000)
