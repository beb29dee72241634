/*
 * Keeps a shopper's favorites and serves recipes with their ratings. Favorites are stored as
 * product ids on the customer, and their records are built anew for the requested store. A
 * recipe's rating is stored on the recipe itself, not with the customer who gave it.
 */
import type { RecipeRecord } from '../../../src/client/records/recipe'
import type { Handlers } from '../call'
import { requireFound } from '../state/database'
import { productRecordAtStores } from './search'

export const favoriteAndRecipeHandlers: Pick<
  Handlers,
  'favorites' | 'getRecipes' | 'postRecipeRating'
> = {
  favorites: {
    getFavorites: call => {
      const storeId = call.pathValue('merchant_id')
      // Going through the products gives their order in the database, not the order in which
      // favorites were added.
      const favorites = call.database.products.filter(({ id }) => call.customer.favorites.has(id))
      return {
        products: favorites.map(product =>
          productRecordAtStores(call.database, product, [storeId], call.customer),
        ),
      }
    },
    addFavorite: call => {
      // The product is looked up first, so that its own id is stored. Removing needs no lookup,
      // because deleting an absent id does nothing.
      call.customer.favorites.add(call.database.getProduct(call.pathValue('product_id')).id)
      return null
    },
    removeFavorite: call => {
      call.customer.favorites.delete(call.pathValue('product_id'))
      return null
    },
  },

  getRecipes: call => {
    const storeId = call.requiredText('merchant_id')
    return call.database.recipes.map(
      ({ ingredients, ...recipe }): RecipeRecord => ({
        ...recipe,
        ingredients: ingredients.map(({ name, productId }) => ({
          name,
          product: productId
            ? productRecordAtStores(call.database, call.database.getProduct(productId), [storeId])
            : undefined,
        })),
      }),
    )
  },
  postRecipeRating: call => {
    const recipe = requireFound(
      call.database.recipes.find(({ id }) => id === call.pathValue('recipe_id')),
      'recipe',
    )
    // The new rating counts as much as all earlier ones together.
    recipe.recipe_rating = Math.round(((recipe.recipe_rating ?? 0) + call.number('rating')) / 2)
    // With 60 stored and 81 sent, (60 + 81) / 2 = 70.5 is rounded to 71.
    return { recipe_rating: recipe.recipe_rating }
  },
}
