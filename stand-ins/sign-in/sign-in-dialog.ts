import { showDialog } from '../dialog'
import { simulatedFaults } from '../simulated-faults'

/**
 * Replaces a social network's sign-in page. Returns the name that the shopper enters: our stand-in for the
 * backend accepts it as the network's token.
 */
export async function openSignInDialog(network: string): Promise<string | undefined> {
  const fault = await simulatedFaults.waitAndGetFault('signIn')
  if (fault === 'refused') throw new Error('This app may not sign anybody in.')
  const title = `Sign in with ${network}`
  const fields = { Name: 'June Marlowe' }
  const answer = await showDialog({ title, fields, buttons: ['Cancel', 'Continue'] })
  return answer.buttonNumber === 2 ? answer.fields.Name : undefined
}
