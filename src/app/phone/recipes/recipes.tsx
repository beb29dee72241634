/*
 * Loads a store's recipes and lists them as buttons with a picture and a name. AsyncContent shows
 * four skeletons while it waits, and calls the function among its children with the loaded array.
 * That function draws either the list or a note that there are no recipes.
 */
import { dataOrThrow } from '../../../client/data-or-throw'
import { orvix } from '../../../client/orvix'
import type { RecipeRecord } from '../../../client/records/recipe'
import { AsyncContent } from '../../../pieces/async-content'
import { PlaceholderPage } from '../../../pieces/placeholder-page'
import { Skeleton } from '../../../pieces/skeleton'
import { ScrollKeepingList } from '../../../store-front/scroll-keeping-list'
import { safeUrl } from '../../../tools/safe-url'

interface RecipesProps {
  merchantId: string
  /**
   * Receives the whole record from the list, so the recipe's page can be drawn without another
   * request.
   */
  onOpenRecipe(recipe: RecipeRecord): void
}

/** The list of a store's recipes. Loads only once, so it needs the store's id as its `key`. */
export function Recipes({ merchantId, onOpenRecipe }: RecipesProps) {
  // An answer without data becomes an empty array, which leads to the "No Recipes Yet" note,
  // whereas dataOrThrow turns a failed request into an error for AsyncContent.
  return (
    <AsyncContent
      load={async () => (await dataOrThrow(orvix().getRecipes(merchantId))) ?? []}
      failureTitle="The recipes didn’t load"
      placeholder={
        <div class="recipes" role="status" aria-label="Loading">
          {Array.from({ length: 4 }, () => (
            <Skeleton picture lines={['85%']} />
          ))}
        </div>
      }
    >
      {recipes =>
        recipes.length ? (
          <ScrollKeepingList class="recipes">
            {recipes.map(recipe => (
              <button key={recipe.id} type="button" onClick={() => onOpenRecipe(recipe)}>
                <img src={safeUrl(recipe.image)} alt="" /> {recipe.name}
              </button>
            ))}
          </ScrollKeepingList>
        ) : (
          <PlaceholderPage
            icon="fa-newspaper"
            title="No Recipes Yet"
            subTitle="Please check back later."
          />
        )
      }
    </AsyncContent>
  )
}
