import { outsideFaults } from '../outside-faults'
import { openSheet } from '../sheet'

/**
 * A network's own question who the shopper is. The answer is a token, which the backend's stand-in
 * takes for the person's name; none, when the shopper gave up.
 */
export async function signInSheet(network: string): Promise<string | undefined> {
  const fault = await outsideFaults.delayAnswer('signIn')
  if (fault === 'refused') throw new Error('This app may not sign anybody in.')
  const title = `Sign in with ${network}`
  const fields = { Name: 'June Marlowe' }
  const answer = await openSheet({ title, fields, buttons: ['Cancel', 'Continue'] })
  return answer.button === 2 ? answer.fields.Name : undefined
}
