import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { AgeVerification } from '../../../common/age-verification'
import { modals } from '../../../common/modal-service'
import { lazyService } from '../../../tools/lazy-service'
import { appConfig } from '../config/app-config-service'
import { showTooYoungMessage } from '../covering-messages/too-young-message'

/** Asks guests whether they are old enough. The answer counts until they quit the app. */
class AgeCheck {
  private answer?: Promise<boolean>

  /** After a "No" the shopper can't use the app until its next start. */
  async confirmAge(): Promise<boolean> {
    const { enable } = appConfig().getParam('ageVerification')
    const isWanted = enable && appConfig().getConfigParam('age_verification')
    if (isWanted) this.answer ??= askForAge()
    return this.answer ?? true
  }
}

export const ageCheck = lazyService(() => new AgeCheck())

async function askForAge(): Promise<boolean> {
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
    // Only one dialog can be open: the age check replaces any other.
    modals().hide()
    modals().showNonDissmisableModal(question, 'age_check')
  })
  tracker().trackEvent('ageCheck', isAdult ? 'validAge' : 'invalidAge')
  if (!isAdult) showTooYoungMessage()
  modals().hide()
  return isAdult
}
