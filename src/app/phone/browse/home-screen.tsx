/*
 * Draws the home screen from two sources: the app's configuration decides about the logo, the name
 * and the chat button, and the status of the store's `homeContent` decides what `Shelves` gets. A
 * retry reloads the current store, not just the shelves.
 */
import { failureText } from '../../../client/failure-text'
import { MerchantLogo } from '../../../common/merchant-logo'
import { FixedAriaLabelButton } from '../../../pieces/fixed-aria-label-button'
import { inBackground } from '../../../tools/in-background'
import { appRouter } from '../app-router'
import { appConfig } from '../config/app-config-service'
import { currentStore } from '../current-store'
import { Shelves } from './shelves'

/**
 * The app's home screen: the store's logo or name, and below it the rows of products that the store has
 * chosen.
 */
export function HomeScreen() {
  // The status is "loading", "loaded" or "failed", and `Shelves` gets the container or the failure
  // text only in the matching status. The line at the bottom waits until loading has ended.
  const { homeContent } = currentStore()
  const { useMerchantLogo, merchantLogo, merchantName } = appConfig().appInformation()
  const showsStoreName = appConfig().getConfigParam('merchant_logo')
  // The logo needs both settings. With `merchant_logo` on and `useMerchantLogo` off, the heading
  // shows the name in the primary color. In the other cases the heading stays in the page with the
  // class `pm-unseen`.
  const hasLogo = showsStoreName && useMerchantLogo
  return (
    <>
      <div class="pm-content app-home">
        {hasLogo && <MerchantLogo logo={merchantLogo} />}
        <h1 class={showsStoreName && !hasLogo ? 'app-home-name pm-primary-color' : 'pm-unseen'}>
          {merchantName}
        </h1>
        <Shelves
          content={homeContent.status === 'loaded' ? homeContent.container : undefined}
          isLoading={homeContent.status === 'loading'}
          failure={homeContent.status === 'failed' ? failureText(homeContent.failure) : undefined}
          onRetry={() => inBackground(currentStore().reload())}
        />
        {homeContent.status !== 'loading' && <p class="powered-by pm-note">Powered by Pellmora</p>}
      </div>
      {appConfig().getConfigParam('chat') && (
        <FixedAriaLabelButton
          fixedAriaLabel="chat-button"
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
