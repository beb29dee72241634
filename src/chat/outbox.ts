interface PendingMessage {
  text: string
  /** Sent, but perhaps not received: only a message that the server sends back has surely arrived. */
  isSent?: boolean
}

/** The messages of the shopper that are not in the conversation yet, in order. */
export class Outbox {
  #written: PendingMessage[] = []

  get texts(): string[] {
    return this.#written.map(({ text }) => text)
  }

  add(text: string): void {
    this.#written.push({ text })
  }

  send(send: (text: string) => void): void {
    for (const written of this.#written) {
      if (!written.isSent) send(written.text)
      written.isSent = true
    }
  }

  /** Removes a message that the server has sent back or refused. */
  remove(text: string): void {
    const index = this.#written.findIndex(written => written.isSent && written.text === text)
    if (index >= 0) this.#written.splice(index, 1)
  }

  /**
   * Called after a lost connection, with the shopper's texts in the conversation before and now.
   * Sent messages that have arrived since are removed. The others are to be sent again.
   *
   * For example, "Hi" was there once and is there twice now: one sent "Hi" has arrived.
   */
  requeueUndelivered(before: string[], now: string[]): void {
    const arrived = [...now]
    for (const text of before) removeOne(arrived, text)
    this.#written = this.#written
      .filter(({ text, isSent }) => !isSent || !removeOne(arrived, text))
      .map(({ text }) => ({ text }))
  }
}

function removeOne(texts: string[], text: string): boolean {
  const index = texts.indexOf(text)
  if (index >= 0) texts.splice(index, 1)
  return index >= 0
}
