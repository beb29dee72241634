/*
 * Runs `defineGoogleSignIn` once, when the page loads this script.
 */
import { defineGoogleSignIn } from '../sign-in/networks'

defineGoogleSignIn()
