/*
 * Supplies the shop's fixed cocktail recipes as a function, so each call builds new objects and a
 * caller that changes its result doesn't affect the next one. Instructions are HTML strings with
 * an ordered list, not plain text. The last recipe leaves out servings, difficulty, flavor and
 * glass type, so code that reads recipes has to cope without them.
 */
import type { RecipeRecord } from '../../../src/client/records/recipe'

/** Cocktail recipes. Shoppers can buy the ingredients that have a `productId`. */
export const recipes = (): (Omit<RecipeRecord, 'ingredients'> & {
  /**
   * Replaces the client record's ingredients with a simpler form that refers to a product by id
   * alone. The id names the product, not one of its options: "brinewater-gin" has no size or store
   * suffix such as "-750ml-pvd". Whoever serves the recipes has to look the product up. Without an
   * id, an ingredient is only text, like the slice of cucumber.
   */
  ingredients: { name: string; productId?: string }[]
})[] => [
  {
    id: 'coastal-tonic',
    name: 'Coastal Gin & Tonic',
    image: '/pictures/drink/highball.svg',
    servings: 1,
    time: '3 minutes',
    difficulty: 'Easy',
    flavor: 'Bright',
    glass_type: 'Highball',
    instructions:
      '<ol><li>Fill the glass with ice.</li><li>Pour the gin, then the tonic, down the side.</li><li>Lift once with a spoon. Add a slice of cucumber.</li></ol>',
    recipe_rating: 5,
    ingredients: [
      { name: '2 oz coastal gin', productId: 'brinewater-gin' },
      { name: '5 oz dry tonic', productId: 'rindlewater-tonic' },
      { name: 'A slice of cucumber' },
    ],
  },
  {
    id: 'house-old-fashioned',
    name: 'The House Old Fashioned',
    image: '/pictures/drink/rocks.svg',
    servings: 1,
    time: '5 minutes',
    difficulty: 'Easy',
    flavor: 'Strong',
    glass_type: 'Rocks',
    instructions:
      '<ol><li>Stir bourbon, sugar and bitters over ice for half a minute.</li><li>Strain over one big ice cube.</li><li>Twist an orange peel over it.</li></ol>',
    recipe_rating: 4,
    ingredients: [
      { name: '2 oz straight bourbon', productId: 'cutbank-bourbon' },
      { name: '1 sugar cube' },
      { name: '3 dashes of bitters' },
    ],
  },
  {
    id: 'plain-margarita',
    name: 'A Plain, Perfect Margarita',
    image: '/pictures/drink/coupe.svg',
    servings: 2,
    time: '5 minutes',
    difficulty: 'Medium',
    flavor: 'Sour',
    glass_type: 'Coupe',
    instructions:
      '<ol><li>Salt half the rim.</li><li>Shake everything hard with ice.</li><li>Strain. Make two more.</li></ol>',
    recipe_rating: 5,
    ingredients: [
      { name: '4 oz tequila blanco', productId: 'tezcuelo-blanco' },
      { name: '2 oz fresh lime juice' },
      { name: '1 oz agave syrup' },
    ],
  },
  {
    id: 'harbour-negroni',
    name: 'Harbour Negroni',
    image: '/pictures/drink/rocks.svg',
    time: '5 minutes',
    instructions: '<ol><li>Stir everything over ice.</li><li>Strain.</li></ol>',
    recipe_rating: 3,
    ingredients: [
      { name: '1 oz Brinewater Coastal Gin', productId: 'brinewater-gin' },
      { name: '1 oz Torrebruna Vermut Rojo, cold', productId: 'torrebruna-vermut' },
      { name: 'A glass of red for whoever waits', productId: 'tarrecolla-priorat' },
      { name: '1 oz bitter orange liqueur' },
    ],
  },
]
