import { startPhoneApp } from '../app/phone/start'
import { whenPageLoaded } from '../bridge/page-loaded'

whenPageLoaded(startPhoneApp)
