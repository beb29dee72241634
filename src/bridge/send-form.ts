import type { PostParams } from './action-table'
import type { SendFields } from './post-to-url'
import '../tools/late-scripts'

/** Performs the action "postToURL". Its code loads late, because few stores have forms. */
export async function sendForm(
  params: PostParams,
  send: SendFields,
  showError: (message: string) => void,
): Promise<unknown> {
  const { postToURL } = await import('./post-to-url').catch(failure => {
    showError('Something bad happened, please try again.')
    throw failure
  })
  return postToURL(params, send, showError)
}
