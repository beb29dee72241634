import { failureText } from '../../../client/failure-text'
import { MerchantLogo } from '../../../common/merchant-logo'
import { FixedAriaLabelButton } from '../../../pieces/fixed-aria-label-button'
import { inBackground } from '../../../tools/in-background'
import { appRouter } from '../app-router'
import { appConfig } from '../config/app-config-service'
import { currentStore } from '../store-in-app'
import { Shelves } from './shelves'

/** The app's home screen: the store's logo or name, and the products that the store has arranged. */
export function HomeScreen() {
  const { home } = currentStore()
  const { useMerchantLogo, merchantLogo, merchantName } = appConfig().appInformation()
  const showsName = appConfig().getConfigParam('merchant_logo')
  const hasLogo = showsName && useMerchantLogo
  return (
    <>
      <div class="pm-content app-home">
        {hasLogo && <MerchantLogo logo={merchantLogo} />}
        <h1 class={showsName && !hasLogo ? 'app-home-name pm-primary-color' : 'pm-unseen'}>
          {merchantName}
        </h1>
        <Shelves
          content={home.status === 'loaded' ? home.container : undefined}
          isLoading={home.status === 'loading'}
          failure={home.status === 'failed' ? failureText(home.failure) : undefined}
          onRetry={() => inBackground(currentStore().reload())}
        />
        {home.status !== 'loading' && <p class="powered-by pm-note">Powered by Pellmora</p>}
      </div>
      {appConfig().getConfigParam('chat') && (
        <FixedAriaLabelButton
          fixedLabel="chat-button"
          class="chat-button pm-primary-background"
          icon="fa-comments"
          iconOnly
          onClick={() => inBackground(appRouter().go('chat'))}
        >
          Chat
        </FixedAriaLabelButton>
      )}
    </>
  )
}
