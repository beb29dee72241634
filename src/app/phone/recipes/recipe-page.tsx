/*
 * Lays out a single recipe from the record it is given, without loading anything itself. Facts,
 * picture and instructions are left out if the record lacks them, but the heading of the
 * ingredients stays even above an empty list. A press on an ingredient's product goes up through
 * onOpenProduct, while the rating sends its own request.
 */
import type { ProductRecord } from '../../../client/records/product'
import type { RecipeRecord } from '../../../client/records/recipe'
import { safeUrl } from '../../../tools/safe-url'
import { Markup } from '../../../view/markup'
import { Ingredient } from './ingredient'
import { RecipeRating } from './recipe-rating'

interface RecipePageProps {
  recipe: RecipeRecord
  onOpenProduct(product: ProductRecord): void
}

export function RecipePage({ recipe, onOpenProduct }: RecipePageProps) {
  const { name, image, ingredients, instructions } = recipe
  // The rows appear in this order, each as icon, title and value. "as const" keeps every row a
  // tuple, so that the destructuring below gets the type of each position instead of a union of
  // them all.
  const facts = [
    ['fa-clock', 'Time:', recipe.time],
    ['fa-users', 'Servings:', recipe.servings],
    ['fa-glass', 'Glass:', recipe.glass_type],
    ['fa-signal', 'Level:', recipe.difficulty],
    ['fa-lemon', 'Flavor:', recipe.flavor],
  ] as const
  return (
    <article class="recipe">
      <header>
        <h2 class="recipe-name">{name}</h2>
        <RecipeRating recipe={recipe} />
      </header>
      <div class="recipe-about">
        <ul class="feature-facts">
          {facts.map(
            ([icon, title, fact]) =>
              fact && (
                <li>
                  <i class={`fa ${icon}`} />
                  <span>
                    <b>{title}</b> {fact}
                  </span>
                </li>
              ),
          )}
        </ul>
        {image && <img src={safeUrl(image)} alt="" />}
      </div>
      <section>
        <h2>Ingredients</h2>
        <ul class="recipe-ingredients">
          {ingredients?.map(ingredient => (
            <Ingredient {...ingredient} onOpenProduct={onOpenProduct} />
          ))}
        </ul>
      </section>
      {instructions && (
        <section>
          <h2>Instructions</h2>
          <Markup text={instructions} />
        </section>
      )}
    </article>
  )
}
