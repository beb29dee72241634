import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { AgeVerification } from '../../../common/age-verification'
import { modals } from '../../../common/modal-service'
import { service } from '../../../tools/service'
import { appConfig } from '../config/app-config-service'
import { showUnder21 } from '../dead-ends/under-21'

/** Asks for the age of whoever the store does not know, once as long as the app is open. */
class AgeCheck {
  private answer?: Promise<boolean>

  /** Answers whether she may go on. Whoever said no finds no way around it. */
  async confirmAge(): Promise<boolean> {
    const { enable } = appConfig().getParam('ageVerification')
    if (!this.answer && !(enable && appConfig().getConfigParam('age_verification'))) return true
    this.answer ??= ask()
    return this.answer
  }
}

export const ageCheck = service(() => new AgeCheck())

async function ask(): Promise<boolean> {
  tracker().trackEvent('ageCheck', 'noCustomer')
  const { header, description } = appConfig().getParam('ageVerification')
  const isAdult = await new Promise<boolean>(resolve => {
    const question = () => (
      <AgeVerification
        header={header || 'Are you over 21?'}
        description={description}
        onVerification={resolve}
      />
    )
    // Whatever she has opened by now waits for the answer, too, and there is room for one.
    modals().hide()
    modals().showNonDissmisableModal(question, 'age_check')
  })
  tracker().trackEvent('ageCheck', isAdult ? 'validAge' : 'invalidAge')
  if (!isAdult) showUnder21()
  modals().hide()
  return isAdult
}
