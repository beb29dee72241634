import type { ProductRecord } from './product'

export interface RecipeRecord {
  id: string
  name?: string
  image?: string
  servings?: number | string
  time?: string
  difficulty?: string
  flavor?: string
  glass_type?: string
  instructions?: string
  /** From 1 to 5. */
  recipe_rating?: number
  /** If the store doesn't sell an ingredient, `product` is missing. */
  ingredients?: { name?: string; product?: ProductRecord }[]
}
