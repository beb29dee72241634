/**
 * Lets the same page in other tabs hear of something; returns how to tell them. Browsers that refuse
 * storage to a frame refuse this, too: there each tab is alone.
 */
export function listenToTabs<Message>(
  name: string,
  hear: (message: Message) => void,
): (message: Message) => void {
  try {
    const channel = new BroadcastChannel(name)
    channel.onmessage = ({ data }: MessageEvent<Message>) => hear(data)
    return message => channel.postMessage(message)
  } catch {
    return () => {}
  }
}
