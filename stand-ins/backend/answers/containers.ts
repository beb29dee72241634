import type {
  ActionStep,
  ContainerRecord,
  HeaderCategoryRecord,
  NodeRecord,
} from '../../../src/client/records/container'
import type { BackendCall } from '../call'
import type { RequestParameters } from '../parameters'
import { eventTimes } from '../shop/events'
import type { Product } from '../shop/products'
import { ALL_PRODUCTS_CATEGORY, productRecordAtStores, searchProducts } from './search'

/** A row of products that shoppers can scroll sideways, with one store's prices and stock. */
export function productRow(
  call: Pick<BackendCall, 'database'> & { session: Pick<BackendCall['session'], 'customer'> },
  title: string,
  storeId: string,
  products: Product[],
  actions?: ActionStep[],
): ContainerRecord {
  return {
    type: 'horizontal_list',
    params: { title, show_container_title: true, actions },
    nodes: products.map(product => ({
      type: 'product',
      params: {
        product: productRecordAtStores(call.database, product, [storeId], call.session.customer),
        width: 50,
        desktop_width: 25,
        right_space: 8,
      },
    })),
  }
}

/** The content below a product on its page: related products, if the page asks for them. */
export function contentBelowProduct(call: BackendCall): ContainerRecord {
  const storeId = call.pathValue('merchant_id')
  const related = call.database
    .getRelatedProducts(call.pathValue('product_id'), storeId)
    .slice(0, 10)
  const showsRelated = call.flag('show_related_products') && related.length > 0
  return {
    type: 'vertical_list',
    params: {},
    containers: showsRelated ? [productRow(call, 'You may also like', storeId, related)] : [],
  }
}

/** The main categories at the top of a store's site, with the categories below each of them. */
export const headerMenu = (): HeaderCategoryRecord[] => [
  { title: ALL_PRODUCTS_CATEGORY, views: [ALL_PRODUCTS_CATEGORY] },
  {
    title: 'Wine',
    views: ['wine'],
    basic_categories: ['red', 'white', 'rose', 'sparkling', 'fortified'],
  },
  {
    title: 'Spirits',
    views: ['spirits'],
    basic_categories: [
      'bourbon',
      'whiskey',
      'scotch',
      'gin',
      'vodka',
      'rum',
      'tequila',
      'mezcal',
      'cognac',
      'liqueur',
      'vermouth',
    ],
  },
  { title: 'Beer & Cider', views: ['beer'], basic_categories: ['beer', 'cider'] },
  { title: 'Mixers', views: ['mixers'], basic_categories: ['mixers'] },
  { title: 'Gifts', views: ['gifts'], basic_categories: ['gift_card'] },
]

interface CategoryPage {
  title: string
  picture: string
  /** The search that finds the category's products. */
  query: {
    /** Main categories, such as "wine". */
    views?: string[]
    /** Categories within a main category, such as "red". */
    basic_category?: string[]
    tags?: string[]
    /** The id of a badge, such as "staff-picks". The search finds only products with this badge. */
    filtered_group_id?: string
  }
}

/** The pages for the shop's categories. A request names a page by its key in this table, such as "reds". */
const categoryPages: Record<string, CategoryPage> = {
  reds: { title: 'Red wine', picture: 'reds', query: { basic_category: ['red'] } },
  whites: { title: 'White wine', picture: 'whites', query: { basic_category: ['white'] } },
  bubbles: { title: 'Sparkling', picture: 'bubbles', query: { basic_category: ['sparkling'] } },
  spirits: { title: 'Spirits', picture: 'spirits', query: { views: ['spirits'] } },
  beer: { title: 'Beer & cider', picture: 'beer', query: { views: ['beer'] } },
  local: { title: 'Made nearby', picture: 'local', query: { tags: ['local'] } },
  staff: { title: 'Staff picks', picture: 'staff', query: { filtered_group_id: 'staff-picks' } },
  value: { title: 'Under $20', picture: 'value', query: { tags: ['under $20'] } },
}

/** The content of a store's home page on the web, or of one category's page. */
export function webShopPageContent(call: BackendCall): ContainerRecord {
  return ['', 'home'].includes(call.text('container_id'))
    ? homePageContent(call, 25)
    : categoryPageContent(call)
}

/** The content of the phone app's home page, or of one category's page. */
export function phoneAppPageContent(call: BackendCall): ContainerRecord {
  return call.text('container_id') ? categoryPageContent(call) : homePageContent(call, 50)
}

function homePageContent(call: BackendCall, tileWidthPercent: number): ContainerRecord {
  const storeId = call.database.getStore(call.pathValue('merchant_id')).id
  const categoryRow = (id: string) => {
    const { title, query } = categoryPages[id]!
    return productRow(
      call,
      title,
      storeId,
      searchProducts(call.database, [storeId], query).slice(0, 12),
      [{ type: 'open_products_query', params: { title, query_params: query } }],
    )
  }
  return {
    type: 'vertical_list',
    params: { id: 'home' },
    containers: [
      { type: 'slider', params: {}, nodes: banners },
      {
        type: 'tiles',
        params: { title: 'Browse the shelves', show_container_title: true },
        nodes: Object.entries(categoryPages).map(([id, category]) =>
          categoryTile(id, category, tileWidthPercent),
        ),
      },
      categoryRow('staff'),
      eventRow(call, storeId),
      categoryRow('bubbles'),
      categoryRow('local'),
    ],
  }
}

const banners: NodeRecord[] = [
  {
    type: 'image',
    params: {
      title: 'Harvest week',
      image_url: '/pictures/banner/harvest.svg',
      width: 100,
      height: 40,
      track_views: true,
    },
    actions: [{ type: 'use_coupon', params: { coupon_name: 'HARVEST10' } }],
  },
  {
    type: 'image',
    params: {
      title: 'Bubbles for no reason',
      image_url: '/pictures/banner/bubbles.svg',
      width: 100,
      height: 40,
    },
    actions: [{ type: 'open_category', params: { container_id: 'bubbles', title: 'Sparkling' } }],
  },
]

function categoryTile(id: string, { title, picture }: CategoryPage, width: number): NodeRecord {
  return {
    type: 'image',
    params: {
      id,
      title,
      show_title: true,
      image_url: `/pictures/shelf/${picture}.svg`,
      width: 50,
      desktop_width: width,
      height: 30,
      desktop_height: width * 0.6,
      border_radius: '8px',
    },
    actions: [{ type: 'open_category', params: { container_id: id, title, query_params: {} } }],
  }
}

function eventRow(call: BackendCall, storeId: string): ContainerRecord {
  const upcoming = call.database.events.filter(
    event => event.storeId === storeId && event.time && event.time.inDays >= 0,
  )
  return {
    type: 'horizontal_list',
    params: { title: 'Come by', show_container_title: true },
    nodes: upcoming.slice(0, 4).map(event => {
      const { start_time, end_time } = eventTimes(event, call.now)
      return {
        type: 'event',
        params: {
          title: event.title,
          show_title: true,
          image_url: `/pictures/event/${event.pictureName}.svg`,
          banner_text: event.tickets ? 'Tickets' : 'Free',
          start_time,
          end_time,
          width: 80,
          desktop_width: 40,
          height: 45,
          desktop_height: 22,
          right_space: 8,
        },
        actions: [{ type: 'open_event', params: { event_id: event.id, merchant_id: storeId } }],
      }
    }),
  }
}

/** The products of one category. A link to the category can add further conditions in `search_params`. */
function categoryPageContent(call: BackendCall): ContainerRecord {
  const storeId = call.database.getStore(call.pathValue('merchant_id')).id
  const category = categoryPages[call.text('container_id')]
  const params: RequestParameters = { ...call.recordValue('search_params'), ...category?.query }
  const { nodes } = productRow(call, '', storeId, searchProducts(call.database, [storeId], params))
  return {
    type: 'tiles',
    params: { id: call.text('container_id'), title: category?.title, show_container_title: true },
    nodes,
  }
}
