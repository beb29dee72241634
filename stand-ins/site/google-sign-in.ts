import { installGoogle } from '../sign-in/networks'

installGoogle()
