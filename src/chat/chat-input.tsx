import { Component, createRef } from 'preact'
import { shellPlugin } from '../outside/native-shell'
import { chatStore } from './chat-store'

/** The field in which the shopper writes to the store. */
export class ChatInput extends Component {
  private readonly field = createRef<HTMLInputElement>()
  /** In px. Stays 0 in browsers: only the phone app's native shell reports this height. */
  private keyboardHeight = 0

  override componentDidMount() {
    shellPlugin('keyboard')?.onHeight(height => {
      this.keyboardHeight = height
    })
  }

  private readonly send = (event: Event) => {
    event.preventDefault()
    const chat = chatStore()
    if (!chat.draft.trim()) return
    chat.sendMessage(chat.draft)
    chat.draft = ''
    // Empties the field at once, because the shopper may already type the next message.
    this.forceUpdate()
    // Keeps the phone's keyboard open.
    this.field.current?.focus()
  }

  render() {
    const { keyboardHeight } = this
    const { unsentMessages, refusedMessage, draft } = chatStore()
    const canSend = draft.trim() !== ''
    return (
      <form
        class="chat-input pm-header-background"
        style={keyboardHeight ? { paddingBottom: `${keyboardHeight + 8}px` } : undefined}
        onSubmit={this.send}
      >
        <p class="pm-note" role="status">
          {unsentNotice(unsentMessages.length) ??
            (refusedMessage && `Not sent: “${refusedMessage}”`)}
        </p>
        <input
          ref={this.field}
          class="pm-input"
          autocomplete="off"
          enterkeyhint="send"
          placeholder="Type something..."
          aria-label="Type something..."
          value={draft}
          onInput={event => {
            chatStore().draft = event.currentTarget.value
            // Enables the button at once: while it is disabled, Enter doesn't send the message.
            this.forceUpdate()
          }}
        />
        <button
          type="submit"
          class={`pm-icon-button ${canSend ? 'pm-primary-background' : ''}`}
          aria-label="Send"
          disabled={!canSend}
        >
          <i class="fa fa-paper-plane" />
        </button>
      </form>
    )
  }
}

function unsentNotice(count: number) {
  if (!count) return undefined
  const [subject, pronoun] =
    count > 1 ? [`Your ${count} messages wait`, 'They are'] : ['Your message waits', 'It is']
  return `${subject} for a connection. ${pronoun} sent as soon as there is one.`
}
