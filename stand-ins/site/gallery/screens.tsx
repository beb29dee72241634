/*
 * Shows shared interface parts side by side with sample data, each group in a titled Piece. The
 * parts get fixed props and handlers that do nothing, so a click changes no state in this
 * component. Where a part can look different, the samples cover several cases, such as headers
 * with and without buttons.
 */
import { AgeVerification } from '../../../src/common/age-verification'
import { AuthorizationFooter } from '../../../src/common/authorization-footer'
import { BottomMenu } from '../../../src/common/bottom-menu'
import { CookieWarning } from '../../../src/common/cookie-warning'
import { highlight } from '../../../src/common/highlight'
import { MerchantLogo } from '../../../src/common/merchant-logo'
import { PlaceholderPage } from '../../../src/common/placeholder-page'
import { ShareBar } from '../../../src/common/share-bar'
import { ShoppingFrom } from '../../../src/common/shopping-from'
import { Spinner } from '../../../src/common/spinner-service'
import { TermsFooter } from '../../../src/common/terms-footer'
import { WidgetHeader } from '../../../src/common/widget-header'
import { Piece } from './piece'

const STORE = {
  id: '1',
  name: 'Tarrow & Finch Providence',
  address: { full_address: '12 Wickenden Street, Providence, RI 02903' },
}

/**
 * The defaults come before the tab's own fields in the spread, so the own ones win: "core" stays
 * active, while the other two get false.
 */
const TABS = [
  { name: 'profile', title: 'Profile', icon: 'fa-info-circle-outline', position: 3 },
  { name: 'core', title: 'Shop', icon: 'fa-bell', position: 1, active: true },
  { name: 'checkout', title: 'Cart', icon: 'fa-check', position: 2 },
].map(tab => ({ active: false, show: true, divider: false, params: {}, ...tab }))

/**
 * Serves wherever a part takes a handler. Leaving the handler out would be a different case, as
 * the last header below shows.
 */
const nothing = () => {}

export function Screens() {
  // The three headers cover a close button alone, a long name between both buttons, and no handler
  // at all. In the highlighted text, the query contains a plus sign and the title has brackets as
  // well. Both have a special meaning in regular expressions, so the sample shows whether they are
  // matched as ordinary characters.
  return (
    <>
      <Piece title="Header" framed>
        <WidgetHeader merchantName="Find a store near you" onClose={nothing} />
        <WidgetHeader
          merchantName="Tarrow & Finch Wine Merchants of Providence"
          onGoBack={nothing}
          onClose={nothing}
        />
        <WidgetHeader merchantName="Chat" />
      </Piece>
      <Piece title="Age question" framed>
        <AgeVerification
          header="Are you over 21?"
          description="We have to ask before we show you our shelves."
          onVerification={nothing}
        />
      </Piece>
      <Piece title="Cookie notice" framed>
        <CookieWarning onApproval={nothing} />
      </Piece>
      <Piece title="An empty screen" framed>
        <PlaceholderPage
          icon="fa-comments"
          title="Tell Us Who You Are"
          subTitle="You need to log in before using the chat"
          buttonText="Log in"
          onButtonClick={nothing}
        />
      </Piece>
      <Piece title="Before paying">
        <ShoppingFrom currentMerchant={STORE} onChange={nothing} />
        <AuthorizationFooter />
      </Piece>
      <Piece title="Sharing, finding, loading">
        <ShareBar baseUrl="https://tarrow.example/shop" type="product" id="42" />
        <p>{highlight('Château Red Wine 2019 (1+1 free)', 'wine 1+1')}</p>
        <Spinner />
        <MerchantLogo logo="/gallery/shelves.svg" />
      </Piece>
      <Piece title="Bottom menu" framed>
        <BottomMenu tabs={TABS} itemsInCart={3} switchItem={nothing} />
      </Piece>
      <Piece title="Policies" framed wide>
        <TermsFooter />
      </Piece>
    </>
  )
}
