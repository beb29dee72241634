/*
 * Lays out the parts that widget screens are built from, such as headers, questions, notices,
 * footers and menus, each in a section with fixed sample data. Before anything renders, the module
 * registers its own answers to the remote calls for the chat and the API host, and replaces the
 * request for the identity barcode. Most handlers do nothing. The one changing value is the count
 * of loaded pictures, which asks for a redraw whenever it grows.
 */
import { call, register } from '../../../../src/bridge/remote-function'
import { orvix } from '../../../../src/client/orvix'
import { AgeVerification } from '../../../../src/common/age-verification'
import { BottomMenu } from '../../../../src/common/bottom-menu'
import { CookieWarning } from '../../../../src/common/cookie-warning'
import { IdentityBarcode } from '../../../../src/common/identity-barcode'
import { MerchantLogo } from '../../../../src/common/merchant-logo'
import { OpenCloseButton } from '../../../../src/common/open-close-button'
import { ShareBar } from '../../../../src/common/share-bar'
import { ShoppingFrom } from '../../../../src/common/shopping-from'
import { TermsFooter } from '../../../../src/common/terms-footer'
import { AuthorizationFooter } from '../../../../src/pieces/authorization-footer'
import { highlight } from '../../../../src/pieces/highlight'
import { Picture } from '../../../../src/pieces/picture'
import { PlaceholderPage } from '../../../../src/pieces/placeholder-page'
import { SpinnerIcon } from '../../../../src/pieces/spinner'
import { WidgetHeader } from '../../../../src/pieces/widget-header'
import { PromoBanners } from '../../../../src/store-front/browser/promo-banners'
import { onChildLoad, showOnImageLoad } from '../../../../src/view/image-load'
import { redraw } from '../../../../src/view/redraw'
import { SampleSection } from './sample-section'

const STORE = {
  id: '1',
  name: 'Tarrow & Finch Providence',
  address: { full_address: '12 Wickenden Street, Providence, RI 02903' },
}

/**
 * The defaults come first in the spread, so a tab's own fields win: "core" keeps active: true,
 * while "checkout" and "profile" get active: false.
 */
const TABS = [
  { name: 'core', title: 'Shop', icon: 'fa-home', position: 1, active: true },
  { name: 'checkout', title: 'Cart', icon: 'fa-shopping-cart', position: 2 },
  { name: 'profile', title: 'Profile', icon: 'fa-user', position: 3 },
].map(tab => ({ active: false, show: true, divider: false, params: {}, ...tab }))

const doNothing = () => {}

/**
 * Kept outside the component, so that the redraw which shows a new count doesn't set it back to 0.
 */
let loadedPictureCount = 0
/**
 * Made once at module level to keep the same ref function for every rendering. A new function each
 * time would make Preact detach the old ref and call the new one after each redraw.
 */
const countPictures = onChildLoad('img', () => {
  loadedPictureCount++
  // The count is a plain variable that Preact doesn't watch, so the number in the output changes
  // only with a redraw.
  redraw()
})

// The gallery has no merchant's page and no backend to answer these calls. It answers them itself.
register('Chat_openUs', async () => void call('Chat_opened'))
// Because of void, the caller gets undefined at once and doesn't wait for the "Chat_closed" call
// that this starts. "Chat_openUs" above works the same way with "Chat_opened".
register('Chat_closeUs', async () => void call('Chat_closed'))
register('SDK_getApiHost', async () => location.origin)
// Runs while the module loads, so the replacement is in place before IdentityBarcode is first
// rendered. The names "app_barcode" and "shop" correspond to the kind "app" and the id "shop"
// given to that sample below, so change them together.
orvix().appConfig.getIdentityBarcode = async () => ({
  result: 0,
  data: {
    enabled: true,
    app_barcode: { shop: { image: '/gallery/barcode.svg', raw: { data: '4 006381 333931' } } },
  },
})

/**
 * Some samples are there for their edge cases. The header appears with a close handler, with both
 * handlers and a long name, and with no handler. The highlighted search has a plus sign, which a
 * regular expression would take for an operator.
 */
export function ScreenPartSamples() {
  return (
    <>
      <SampleSection title="Header" framed>
        <WidgetHeader merchantName="Find a store near you" onClose={doNothing} />
        <WidgetHeader
          merchantName="Tarrow & Finch Wine Merchants of Providence"
          onGoBack={doNothing}
          onClose={doNothing}
        />
        <WidgetHeader merchantName="Chat" />
      </SampleSection>
      <SampleSection title="Age question" framed>
        <AgeVerification
          header="Are you over 21?"
          description="We have to ask before we show you our shelves."
          onVerification={doNothing}
        />
      </SampleSection>
      <SampleSection title="Cookie notice" framed>
        <CookieWarning onApproval={doNothing} />
      </SampleSection>
      <SampleSection title="An empty screen" framed>
        <PlaceholderPage
          icon="fa-comments"
          title="Tell Us Who You Are"
          subTitle="You need to log in before using the chat"
          buttonText="Log in"
          onButtonClick={doNothing}
        />
      </SampleSection>
      <SampleSection title="Before paying">
        <MerchantLogo logo="/gallery/shelves.svg" />
        <ShoppingFrom currentMerchant={STORE} onChange={doNothing} />
        <AuthorizationFooter />
      </SampleSection>
      <SampleSection title="Sharing, finding, loading">
        <ShareBar baseUrl="https://tarrow.example/shop" type="product" id="42" />
        <p>{highlight('Château Red Wine 2019 (1+1 free)', 'wine 1+1')}</p>
        <SpinnerIcon />
        <Picture src="/gallery/shelves.svg" alt="Bottles on a shelf" />
      </SampleSection>
      <SampleSection title="A panel, and what waits for pictures">
        <OpenCloseButton widgetName="Chat" />
        <div ref={showOnImageLoad}>
          <p>Here with its picture</p>
          <img id="loaderImg" src="/gallery/shelves.svg" alt="" height="80" />
        </div>
        <div ref={countPictures}>
          <PromoBanners banners={[{ image_url: '/gallery/shelves.svg' }]} staticImage={2} />
          <output>{loadedPictureCount} loaded</output>
        </div>
      </SampleSection>
      <SampleSection title="At the till">
        <IdentityBarcode kind="app" id="shop" />
      </SampleSection>
      <SampleSection title="Bottom menu" framed>
        <BottomMenu tabs={TABS} cartItemCount={3} switchItem={doNothing} />
      </SampleSection>
      <SampleSection title="Policies" framed wide>
        <TermsFooter />
      </SampleSection>
    </>
  )
}
