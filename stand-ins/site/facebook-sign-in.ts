/*
 * Runs defineFacebookSignIn once, as soon as the script loads.
 */
import { defineFacebookSignIn } from '../sign-in/networks'

defineFacebookSignIn()
