interface PendingMessage {
  text: string
  /** A message that was sent can still get lost on the way. */
  isSent?: boolean
}

/** The shopper's messages that aren't in the conversation yet, the oldest first. */
export class Outbox {
  #messages: PendingMessage[] = []

  get texts(): string[] {
    return this.#messages.map(({ text }) => text)
  }

  add(text: string): void {
    this.#messages.push({ text })
  }

  /** Sends those messages that haven't been sent yet. */
  send(send: (text: string) => void): void {
    for (const message of this.#messages) {
      if (!message.isSent) send(message.text)
      message.isSent = true
    }
  }

  /** Removes a message that the server has received, whether accepted or refused. */
  remove(text: string): void {
    const index = this.#messages.findIndex(message => message.isSent && message.text === text)
    if (index >= 0) this.#messages.splice(index, 1)
  }

  /**
   * After a lost connection: removes the sent messages that have arrived. The next `send` sends all others.
   * `before` and `now` are the shopper's own texts in the conversation, before and after it was loaded
   * again.
   *
   * For example, if "Hi" was in the conversation once and is there twice now, one sent "Hi" has arrived.
   */
  requeueUndelivered(before: string[], now: string[]): void {
    const arrived = [...now]
    for (const text of before) removeOne(arrived, text)
    this.#messages = this.#messages
      .filter(({ text, isSent }) => !isSent || !removeOne(arrived, text))
      .map(({ text }) => ({ text }))
  }
}

/** Removes a text from the list, but only once. Returns whether the list had this text. */
function removeOne(texts: string[], text: string): boolean {
  const index = texts.indexOf(text)
  if (index >= 0) texts.splice(index, 1)
  return index >= 0
}
