import { installFacebook } from '../sign-in/networks'

installFacebook()
