import { showDialog } from '../dialog'
import { simulatedFaults } from '../simulated-faults'

/**
 * Opens a dialog in place of a social network's sign-in page, and returns the name that the shopper enters.
 * In tests, this name is also the token by which the backend finds the account.
 */
export async function openSignInDialog(network: string): Promise<string | undefined> {
  const fault = await simulatedFaults.waitAndGetFault('signIn')
  if (fault === 'refused') throw new Error('This app may not sign anybody in.')
  const title = `Sign in with ${network}`
  const fields = { Name: 'June Marlowe' }
  const answer = await showDialog({ title, fields, buttons: ['Cancel', 'Continue'] })
  return answer.buttonNumber === 2 ? answer.fields.Name : undefined
}
