/**
 * Connects this window with our other tabs and frames of the same origin. `onMessage` gets their messages,
 * and the returned function sends them one. Browsers that refuse storage to a frame refuse this channel, too:
 * then no messages arrive.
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
