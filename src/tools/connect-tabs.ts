/**
 * Connects this window with our other tabs and frames of the same origin. `onMessage` gets their messages.
 * The returned function sends a message to all of them.
 *
 * A browser can forbid this in a frame on another site. Then no messages arrive.
 */
export function connectTabs<Message>(
  name: string,
  onMessage: (message: Message) => void,
): (message: Message) => void {
  try {
    const channel = new BroadcastChannel(name)
    channel.onmessage = ({ data }: MessageEvent<Message>) => onMessage(data)
    return message => channel.postMessage(message)
  } catch {
    return () => {}
  }
}
