/*
 * Connects recipes, legal texts, settings, referrals and notifications to the phone app's router,
 * store and services. Screens that load a store's data use its id as a key, so that a change of
 * store discards the old content. Navigation and actions run in the background, because the pages'
 * callbacks don't wait for them.
 */
import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { orvix } from '../../../client/orvix'
import { actionsService } from '../../../common/actions-service'
import type { OnActionsClick } from '../../../notifications/notification-card'
import { Notifications } from '../../../notifications/notifications'
import { customerService } from '../../../shopper/customer-service'
import { inBackground } from '../../../tools/in-background'
import { About } from '../about/about'
import { LegalDocument } from '../about/legal-document'
import { appRouter, type PhoneScreens } from '../app-router'
import { appConfig } from '../config/app-config-service'
import { currentStore } from '../current-store'
import { NotificationSettings } from '../messages/notification-settings'
import { RecipePage } from '../recipes/recipe-page'
import { Recipes } from '../recipes/recipes'
import { ReferralProgram } from '../share/referral-program'
import { AlwaysFreshScreen } from './always-fresh-screen'

export { StoreInfoScreen } from '../about/store-info-screen'

/**
 * Called at each use instead of being stored, so the keys below follow a change of store.
 */
const currentStoreId = () => currentStore().merchant.id

/**
 * The whole record travels as a parameter, which is why the next screen needs no loading.
 */
export function RecipesScreen() {
  return (
    <div class="pm-content">
      <Recipes
        key={currentStoreId()}
        merchantId={currentStoreId()}
        onOpenRecipe={recipe => inBackground(appRouter().go('singleRecipe', { recipe }))}
      />
    </div>
  )
}

/**
 * Without a recipe in the parameters only the empty frame appears. The key of the frame also gives
 * each newly opened recipe a rating that hasn't been sent yet.
 */
export function SingleRecipeScreen({ recipe }: PhoneScreens['singleRecipe']) {
  return (
    <AlwaysFreshScreen>
      {recipe && (
        <RecipePage
          recipe={recipe}
          onOpenProduct={product =>
            inBackground(actionsService().performAction('openProduct', product))
          }
        />
      )}
    </AlwaysFreshScreen>
  )
}

/**
 * Nothing is loaded here, so the page needs no key: the store and the app's version are read at
 * each render.
 */
export function AboutScreen() {
  return (
    <div class="pm-content">
      <About
        merchant={currentStore().merchant}
        version={appConfig().getParam('appVersion')}
        onShowTerms={() => inBackground(appRouter().go('termsAndConditions'))}
        onShowPrivacy={() => inBackground(appRouter().go('privacyPolicy'))}
      />
    </div>
  )
}

/**
 * The document loads through a function, so a new function at each render doesn't stand for a new
 * document. The key does that when the store changes.
 */
export function TermsScreen() {
  return (
    <div class="pm-content">
      <LegalDocument
        key={currentStoreId()}
        load={() => orvix().getTermsAndConditions(currentStoreId(), true)}
      />
    </div>
  )
}

export function PrivacyScreen() {
  return (
    <div class="pm-content">
      <LegalDocument
        key={currentStoreId()}
        load={() => orvix().getPrivacyPolicy(currentStoreId(), true)}
      />
    </div>
  )
}

/**
 * The key covers the customer too. For store 7 it is "7 undefined" for a guest and "7 42" once
 * customer 42 has signed in, so the settings start over at a sign-in or sign-out.
 */
export function SettingsScreen() {
  const customerId = customerService().getCustomer()?.id
  return (
    <div class="pm-content">
      <NotificationSettings
        key={`${currentStoreId()} ${customerId}`}
        merchantId={currentStoreId()}
        isSignedIn={Boolean(customerId)}
      />
    </div>
  )
}

export function ReferralScreen() {
  const signIn = () => {
    // Analytics count this tap like one on the menu's tab for the account.
    tracker().trackView('SideMenu_profile', 'SideMenu_profile')
    inBackground(appRouter().go('login'))
  }
  return <ReferralProgram onLogin={signIn} />
}

/**
 * performAllActions is defined further down, which works because it is read only when the screen
 * renders, after the module has run.
 */
export function NotificationsScreen() {
  return (
    <AlwaysFreshScreen>
      <Notifications
        key={currentStoreId()}
        merchantId={currentStoreId()}
        onActionsClick={performAllActions}
      />
    </AlwaysFreshScreen>
  )
}

/** A notification shows a single button, which performs all of the notification's actions in turn. */
const performAllActions: OnActionsClick = actions => {
  // Only the part after the last dot names the action: "service.openProduct" becomes
  // "openProduct", and a name without a dot stays whole. A missing callback gives an empty type.
  // split returns at least one part here, so at(-1) is never undefined.
  const steps = actions.map(({ callback, params }) => ({
    type: (callback ?? '').split('.').at(-1)!,
    params,
  }))
  // The steps keep the order of the notification's actions.
  inBackground(actionsService().performActions(steps))
}
