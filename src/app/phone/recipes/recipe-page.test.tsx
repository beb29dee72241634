// @vitest-environment jsdom
import '../../../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../../stand-ins/backend/backend'
import { startTestBackend } from '../../../../stand-ins/start-test-backend'
import { call, register } from '../../../bridge/remote-function'
import type { CartItem } from '../../../models/cart-item'
import { mount } from '../../../view/redraw'
import { RecipePage } from './recipe-page'

let backend: Backend
let unmount = () => {}
// The backend must run before a recipe is drawn, because a test can set faults on it right after
// showRecipe.
beforeEach(async () => {
  backend = await startTestBackend()
})
// The page goes first, so that it is no longer on screen when its backend closes.
afterEach(() => {
  unmount()
  backend.close()
})

/**
 * Draws a recipe with an average rating of 5, which a test can override, and keeps the unmount
 * function for afterEach.
 */
const showRecipe = (recipe: object, onOpenProduct = vi.fn()) => {
  const shown = { id: 'coastal-tonic', recipe_rating: 5, ...recipe }
  unmount = mount(() => <RecipePage recipe={shown} onOpenProduct={onOpenProduct} />, document.body)
}
/**
 * Matches the whole text or the whole aria-label, and returns undefined if no button fits.
 */
const button = (name: string) =>
  [...document.querySelectorAll('button')].find(
    button => button.textContent === name || button.ariaLabel === name,
  )

// The parentheses and the plus must count as plain characters, "gin" must not match "Gin", and
// markup in a name must appear as text. In the last two cases the product's name isn't found, so
// the whole ingredient is the link.
test.each([
  ['1 oz Gin (dry) + ice', 'Gin (dry)', 'Gin (dry)'],
  ['1 oz gin', 'Gin', '1 oz gin'],
  ['1 oz <b>gin</b>', 'Rum', '1 oz <b>gin</b>'],
])('in the ingredient "%s" the link to %s is "%s"', async (name, product, link) => {
  const opened = vi.fn()
  showRecipe({ ingredients: [{ name, product: { id: 'it', name: product } }] }, opened)
  // This product has no options to add, so there is no cart button whose text would mix with the
  // ingredient's.
  expect(document.querySelector('li')!.textContent).toBe(name)
  button(link)!.click()
  expect(opened).toHaveBeenCalledWith({ id: 'it', name: product })
})

test('an ingredient’s cart button removes the size that is in the cart', async () => {
  const requests: unknown[] = []
  // The cart holds the large size while the product's first option is the small one, so the
  // requests reveal which of them a press has used.
  const sizes = ['small', 'large'].map(option_id => ({ option_id, merchant_id: 'm' }))
  const gin = { id: 'gin', name: 'Gin', merchants: [{ product_options: sizes }] }
  const products = [{ ...gin, option: sizes[1], quantity: 2 }] as CartItem[]
  // Answers reads of the cart with the fixed products, and records the parameters of the other
  // actions.
  register('Cart_dispatchAction', async action => {
    if (action.action_name === 'GET_CART_CONTENT') return { products }
    requests.push(action.action_params)
    return {}
  })
  showRecipe({ ingredients: [{ name: 'Gin', product: gin }] })
  await expect.poll(() => button('Remove from Cart')).toBeDefined()
  button('Remove from Cart')!.click()
  // The answer to the removal says nothing about the cart's content, so the empty cart is
  // announced here. Only then can the button offer to add again.
  await call('Cart_cartContentChanged', { products: [] })
  await expect.poll(() => button('Add to Cart')).toBeDefined()
  button('Add to Cart')!.click()
  await expect.poll(() => requests).toHaveLength(2)
  expect(requests).toMatchObject([
    { product: { option: sizes[1] }, quantity: 1 },
    { product: { option: sizes[0] }, quantity: 1 },
  ])
})

test('a shopper can rate a recipe again only if the first rating has failed', async () => {
  const pressed = () =>
    [...document.querySelectorAll('[aria-pressed=true]')].map(({ ariaLabel }) => ariaLabel)
  showRecipe({})
  backend.faults.refuse('postRecipeRating', { result: 5, description: 'Not today.' })
  button('2 stars')!.click()
  await expect.poll(() => document.body.textContent).toContain('Not today.')
  // The failed 2 is dropped, and the stars fall back to the average of 5.
  await expect.poll(pressed).toEqual(['5 stars'])
  backend.faults.heal()
  button('3 stars')!.click()
  await expect.poll(() => document.querySelector('[aria-label="3 of 5 stars"]')).toBeTruthy()
  expect(button('4 stars')).toBeUndefined()
})
