/*
 * Hands setUpShopElements over uncalled, so prepareCustomElementPage decides when it runs.
 */
import { prepareCustomElementPage } from './pieces/prepare-custom-element-page'
import { setUpShopElements } from './pieces/set-up-shop-elements'

prepareCustomElementPage(setUpShopElements)
