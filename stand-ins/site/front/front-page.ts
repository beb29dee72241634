/*
 * Writes a complete HTML page as one string. The function frontPage puts the sections in order,
 * and each section function turns a constant of this module or a slice of the shop's assortment
 * into markup through renderLines. The sections share no changing state, so each can be moved or
 * edited by itself. The exceptions are the header and the slide show, whose class names the inline
 * script looks up, and the section ids that the menu links to.
 */
import { priceText, toCents } from '../../backend/money'
import type { AssortmentEntry } from '../../backend/shop/entry'
import { events } from '../../backend/shop/events'
import { spirits } from '../../backend/shop/spirits'
import { wines } from '../../backend/shop/wines'

/**
 * Each picture's address is made of this base, a folder, a name and ".svg".
 */
const PICTURES_URL = 'http://127.0.0.1:3001/pictures'

/**
 * A typical front page of a wine store, with some 1200 elements, on which we measure our widgets. The URL
 * chooses the widget: "?shelf" some products, "?club-id=…" a wine club, and otherwise the whole shop.
 */
export function frontPage() {
  // Only the presence of a parameter counts here, and "club-id" is tested before "shelf", so it
  // wins if both are there. The script at the end moves the slides by one visible width every six
  // seconds. With three slides of 1000 pixels, 2000 + 1000 reaches 3000 - 1, so the next move goes
  // back to 0; the one pixel allows for fractional scroll positions. The first touch, wheel turn
  // or focus in the slides stops the timer for good. The script runs after the markup it looks up,
  // so it needn't wait for the page to load.
  return `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>Tarrow & Finch, a wine store on the bay</title>
<link rel="icon" href="data:,">
<link rel="stylesheet" href="/front/theme.css">
<script async src="http://127.0.0.1:3002/pellmora-widget-bundle.js"></script>
<script>
  pellmoraWidgetInit = () => pellmoraWidget.init({ api_key: 'tarrow-finch' })
  addEventListener('PM_pellmoraWidgetReady', () => {
    const place = document.getElementById('from-the-shop')
    const params = new URLSearchParams(location.search)
    const config = { webId: 'tarrow-finch', storeFrontUrl: '/front/' }
    if (params.has('club-id'))
      new pellmoraWidget.WineClub(place, '64b0c7d1e2f3a4b5c6d7e801', { pm_yellow: '#7a2335' }, true).deploy()
    else if (params.has('shelf'))
      new pellmoraWidget.Containers(place, { ...config, containerId: 'home', enableInlineContainers: true }).deploy()
    else new pellmoraWidget.Storefront(place, config).deploy()
  })
</script>
</head>
<body class="template-index scheme-1">
<a class="skip-link visually-hidden" href="#main">Skip to content</a>
${header()}
<main id="main" class="page-content">
${slideShow()}
<section id="from-the-shop" class="shop-section" aria-label="From the shop"></section>
<section class="section section-intro text-center">
  <div class="container">
    <p class="eyebrow">Benefit Street, since 1987</p>
    <h1 class="section-title">A small store with a long cellar</h1>
    <p class="lead mb-0">Forty growers whom we visit every year, two shops on the bay, and somebody behind the counter who has tasted it.</p>
  </div>
</section>
${categorySection()}
${bottleSection('Just in from the growers', wines.slice(0, 16))}
${advantageSection()}
${bottleSection('The other shelf', spirits.slice(0, 8))}
${eventSection()}
${journalSection()}
${quoteSection()}
${newsletterSection()}
</main>
${footer()}
<script>
  const slides = document.querySelector('.slides')
  const timer = setInterval(() => {
    const isLast = slides.scrollLeft + slides.clientWidth >= slides.scrollWidth - 1
    slides.scrollTo({ left: isLast ? 0 : slides.scrollLeft + slides.clientWidth, behavior: 'smooth' })
  }, 6000)
  for (const type of ['pointerdown', 'wheel', 'focusin'])
    slides.addEventListener(type, () => clearInterval(timer), { passive: true })
  const button = document.querySelector('.menu-button')
  button.onclick = () => {
    const isOpen = document.body.classList.toggle('is-menu-open')
    button.setAttribute('aria-expanded', isOpen)
  }
  const head = document.querySelector('.site-header')
  addEventListener('scroll', () => head.classList.toggle('is-scrolled', scrollY > 40), { passive: true })
</script>
</body>
</html>
`
}

/**
 * An empty list gives an empty string. The function receives the index as its second argument,
 * which matters for functions with an optional second parameter: searchLink would take the index
 * for its query, so callers wrap it in an arrow function, while bottleCard reads only its first
 * argument and can be passed directly.
 */
function renderLines<T>(items: readonly T[], write: (item: T, index: number) => string) {
  return items.map(write).join('\n')
}

/**
 * Without a query of its own, the link searches for its text in lower case: "Pale ale" becomes
 * pale%20ale, and "Under $30" becomes under%20%2430. The encoding keeps such characters from
 * breaking the URL.
 */
function searchLink(text: string, query = text.toLowerCase()) {
  return `<a class="menu-link" href="/front/?pm-query=${encodeURIComponent(query)}">${text}</a>`
}

/**
 * Three levels: the title in the bar, the heading of a column, and the links in it. Objects keep
 * the order in which their keys are written, so this is also the order on the page. A key that is
 * a whole number, such as a year, would jump to the front.
 */
const MENU: Record<string, Record<string, string[]>> = {
  Wine: {
    'By colour': ['Red', 'White', 'Rosé', 'Orange', 'Sparkling', 'Sweet', 'Fortified'],
    France: ['Burgundy', 'Bordeaux', 'Loire', 'Rhône', 'Alsace', 'Jura', 'Champagne', 'Languedoc'],
    Italy: ['Piedmont', 'Tuscany', 'Veneto', 'Sicily', 'Friuli', 'Campania', 'Abruzzo'],
    'Further away': ['Rioja', 'Mosel', 'Douro', 'Santorini', 'Willamette', 'Mendoza', 'Barossa'],
    Grapes: [
      'Nebbiolo',
      'Pinot Noir',
      'Chenin',
      'Riesling',
      'Syrah',
      'Gamay',
      'Grenache',
      'Merlot',
    ],
  },
  Spirits: {
    Brown: ['Bourbon', 'Rye', 'Scotch', 'Irish', 'Cognac', 'Armagnac', 'Rum'],
    Clear: ['Gin', 'Vodka', 'Tequila', 'Mezcal', 'Pisco', 'Grappa'],
    'For the bar': ['Vermouth', 'Amaro', 'Liqueur', 'Bitters', 'Syrups', 'Tonic', 'Glasses'],
    'For a friend': ['Under $30', 'Under $60', 'Rare', 'In a box', 'Gift cards'],
  },
  'Beer & cider': {
    Styles: ['Lager', 'Pale ale', 'Stout', 'Sour', 'Wheat', 'Without alcohol'],
    Near: ['Providence', 'Newport', 'Boston', 'Vermont', 'Maine'],
    Cider: ['Dry', 'Sweet', 'Perry', 'From Normandy', 'From Asturias'],
  },
}

/**
 * Nests renderLines three deep, once for each level of MENU, and adds two fixed links to sections
 * further down the page. A title's own link searches with its capitals, as in Beer%20%26%20cider,
 * whereas the links in the columns go through searchLink and its lower case. Wide screens give
 * each column two of twelve parts, so the five under Wine fill ten and a sixth would still fit.
 * The page's script needs the classes site-header and menu-button and fails without them.
 */
function header() {
  return `<div class="announcement scheme-2 text-center">
  <p class="announcement-text mb-0">Free delivery on the bay from six bottles · <a href="/front/">Opening hours</a></p>
</div>
<header class="site-header">
  <div class="container header-row d-flex align-items-center justify-content-between">
    <a class="site-logo" href="/front/"><span class="logo-mark" aria-hidden="true">T<i>&amp;</i>F</span><span class="logo-name">Tarrow & Finch</span></a>
    <button class="menu-button" type="button" aria-expanded="false">Menu</button>
    <nav class="site-nav" aria-label="Main">
      <ul class="nav-list list-unstyled d-flex mb-0">
${renderLines(
  Object.entries(MENU),
  ([
    title,
    columns,
  ]) => `        <li class="nav-item has-mega"><a class="nav-link" href="/front/?pm-query=${encodeURIComponent(title)}">${title}</a>
          <div class="mega-menu"><div class="container row">
${renderLines(
  Object.entries(columns),
  ([
    heading,
    names,
  ]) => `            <div class="mega-column col-6 col-lg-2"><h3 class="mega-title">${heading}</h3>
              <ul class="mega-list list-unstyled">${renderLines(names, name => `<li class="mega-item">${searchLink(name)}</li>`)}</ul></div>`,
)}
          </div></div></li>`,
)}
        <li class="nav-item"><a class="nav-link" href="#evenings">Events</a></li>
        <li class="nav-item"><a class="nav-link" href="#journal">Journal</a></li>
      </ul>
    </nav>
    <form class="header-search d-none d-xl-block" action="/front/"><input class="form-control form-control-sm" type="search" name="pm-query" aria-label="Search" placeholder="Barolo, gin, …"></form>
  </div>
</header>`
}

/**
 * The picture is a path below PICTURES_URL without its ending, so event/loire stands for
 * event/loire.svg.
 */
const SLIDES = [
  { picture: 'event/harvest', title: 'The harvest is in', text: 'Ten percent off every case.' },
  {
    picture: 'event/loire',
    title: 'Bubbles for no reason',
    text: 'Growers’ champagne from $39.',
  },
  { picture: 'event/wharf', title: 'Two bottles a month', text: 'Chosen by us, opened by you.' },
]

/**
 * The element with the class "slides" is the one that the timer scrolls, so it must hold the
 * articles directly. These pictures load at once, unlike those further down, because they stand
 * near the top where the reader sees them first.
 */
function slideShow() {
  return `<section class="slide-show" aria-label="News"><div class="slides d-flex">
${renderLines(
  SLIDES,
  ({
    picture,
    title,
    text,
  }) => `  <article class="slide"><img class="slide-image" src="${PICTURES_URL}/${picture}.svg" alt="">
    <div class="slide-caption"><h2 class="slide-title">${title}</h2><p class="slide-text">${text}</p><a class="btn btn-primary" href="/front/">Have a look</a></div></article>`,
)}
</div></section>`
}

/**
 * Each word serves as search query, picture name and label at once. A new one therefore needs a
 * picture of the same name, and has to be fit for a URL as it is, since it isn't encoded.
 */
const CATEGORIES = ['reds', 'whites', 'bubbles', 'spirits', 'beer', 'local', 'staff', 'value']

/**
 * The labels stay in lower case in the markup; the class text-capitalize gives "reds" its capital
 * on the screen only.
 */
function categorySection() {
  return `<section class="section"><div class="container"><header class="section-header"><h2 class="section-title">Where shall we begin?</h2></header>
<ul class="kind-grid list-unstyled row">
${renderLines(CATEGORIES, kind => `  <li class="kind col-6 col-md-3"><a class="kind-link" href="/front/?pm-query=${kind}"><figure class="kind-figure"><img class="kind-image" loading="lazy" src="${PICTURES_URL}/shelf/${kind}.svg" alt=""><figcaption class="kind-name text-capitalize">${kind}</figcaption></figure></a></li>`)}
</ul></div></section>`
}

/**
 * The page passes the first 16 wines and the first 8 spirits. With four cards to a row on wide
 * screens, these make four full rows and two.
 */
function bottleSection(title: string, entries: AssortmentEntry[]) {
  return `<section class="section section-bottles"><div class="container">
<header class="section-header d-flex justify-content-between align-items-end"><h2 class="section-title">${title}</h2><a class="section-more" href="/front/">See them all</a></header>
<ul class="bottle-grid list-unstyled row">
${renderLines(entries, bottleCard)}
</ul></div></section>`
}

/**
 * Numbers and not just a count, because bottleCard compares each of them with the rating.
 */
const STARS = [1, 2, 3, 4, 5]

/**
 * Facts that an entry lacks leave an empty list item, so there are always three of them. The
 * region is preferred, and the country only stands in for a missing one.
 */
function bottleCard({
  id,
  name,
  maker,
  region,
  country,
  varietal,
  rating,
  options,
  tags,
}: AssortmentEntry) {
  // The card shows the first option only, so an entry must have at least one. The cast tells the
  // compiler so, and destructuring an empty list would throw.
  const [{ price, regularPrice, vintage }] = options as [AssortmentEntry['options'][0]]
  // A bottle without a rating shows five empty stars and a count of 0.
  const [average, count] = rating ?? [0, 0]
  // Prices come in dollars, but priceText is given cents, so each amount passes through toCents
  // first.
  const inDollars = (dollars: number) => priceText(toCents(dollars))
  // A regular price is what marks a sale: it brings both the badge and the crossed-out amount, and
  // without it only the current price appears. The stars are rounded, so an average of 4.4 fills
  // four and 4.5 fills five, while the label for screen readers keeps the exact number.
  return `  <li class="bottle-column col-6 col-md-4 col-lg-3"><article class="bottle-card">
    <a class="bottle-media" href="/front/?pm-query=${encodeURIComponent(name)}"><img class="bottle-image" loading="lazy" src="${PICTURES_URL}/product/${id}.svg?size=medium" alt=""></a>
    ${regularPrice ? '<span class="badge badge-sale">Sale</span>' : ''}
    <div class="bottle-info">
      <p class="bottle-maker text-muted mb-1">${maker}</p>
      <h3 class="bottle-title"><a href="/front/?pm-query=${encodeURIComponent(name)}">${name}</a></h3>
      <ul class="bottle-facts list-inline"><li>${varietal ?? ''}</li><li>${region ?? country ?? ''}</li><li>${vintage ?? ''}</li></ul>
      <div class="rating" aria-label="${average} of 5 stars">${renderLines(STARS, star => `<span class="star${star <= Math.round(average) ? ' is-full' : ''}" aria-hidden="true">★</span>`)}<span class="rating-count">(${count})</span></div>
      <ul class="tag-list list-inline">${renderLines(tags ?? [], tag => `<li class="tag">${tag}</li>`)}</ul>
      <p class="price">${regularPrice ? `<del>${inDollars(regularPrice)}</del> ` : ''}<ins>${inDollars(price)}</ins></p>
    </div></article></li>`
}

/**
 * The order counts, because the number beside each promise is its position here plus one.
 */
const ADVANTAGES = {
  'At your door today': 'Ordered by four, brought by seven, on the whole bay.',
  'Tasted, all of it': 'What we would not open at home has no place here.',
  'Ten for a dozen': 'A mixed case of twelve costs ten percent less.',
  'Corked? We trade.': 'Bring back what is left, and take another.',
}

/**
 * On wide screens each promise takes three of twelve parts, so four fill the row exactly; a fifth
 * would start another.
 */
function advantageSection() {
  return `<section class="section scheme-3 section-promises"><div class="container"><ul class="promise-list list-unstyled row mb-0">
${renderLines(Object.entries(ADVANTAGES), ([title, text], index) => `  <li class="promise col-6 col-lg-3"><span class="promise-number" aria-hidden="true">${index + 1}</span><h3 class="promise-title">${title}</h3><p class="promise-text text-muted">${text}</p></li>`)}
</ul></div></section>`
}

/**
 * Filters before it cuts, so events without a picture don't use up any of the seven places. With
 * fewer than seven pictured events the list is simply shorter. The id is the target of the Events
 * link in the header.
 */
function eventSection() {
  return `<section id="evenings" class="section"><div class="container"><header class="section-header"><h2 class="section-title">Evenings at the long table</h2></header>
<ol class="event-list list-unstyled">
${renderLines(
  events()
    .filter(({ pictureName }) => pictureName)
    .slice(0, 7),
  ({ title, pictureName }) =>
    `  <li class="event-row d-flex align-items-center"><img class="event-image" loading="lazy" src="${PICTURES_URL}/event/${pictureName}.svg" alt=""><div class="event-info"><h3 class="event-title">${title}</h3><p class="event-place text-muted mb-0"><span class="event-where">Benefit Street</span> · <span class="event-seats">sixteen chairs</span></p></div><a class="btn btn-outline-primary btn-sm" href="/shop/events.html">Join us</a></li>`,
)}
</ol></div></section>`
}

/**
 * Takes the wines at positions 16 to 21, six in all, as the end of a slice is left out. They
 * follow the 16 wines shown as cards, so no entry appears in both places. The defaults step in
 * only where a region or varietal is undefined. The id is the target of the Journal link in the
 * header.
 */
function journalSection() {
  return `<section id="journal" class="section scheme-4"><div class="container"><header class="section-header"><h2 class="section-title">From the journal</h2></header>
<div class="row">
${renderLines(
  [...wines.slice(16, 22)],
  ({ name, description, region = 'The road', varietal = 'Wine' }) =>
    `  <article class="post col-12 col-md-4"><p class="post-meta"><time>Last week</time> · <a href="/shop/journal.html">${region}</a></p><h3 class="post-title"><a href="/shop/journal.html">${varietal}, and what we ate with it</a></h3><p class="post-excerpt">${description}</p><p class="post-excerpt text-muted">We had <em>${name}</em> with it.</p><a class="post-more" href="/shop/journal.html">Read on</a></article>`,
)}
</div></div></section>`
}

const CUSTOMER_QUOTES = {
  June: 'They remembered what I had for my sister’s wedding, two years later.',
  Amos: 'I said “not too heavy”, and they knew.',
  Ruth: 'The only place where I let somebody else choose the Riesling.',
  Theo: 'Six bottles, six flights of stairs, no complaint.',
}

/**
 * Goes over STARS only to repeat the star: the numbers are ignored, and each quote gets five full
 * ones.
 */
function quoteSection() {
  return `<section class="section"><div class="container"><div class="row">
${renderLines(Object.entries(CUSTOMER_QUOTES), ([name, words]) => `  <figure class="voice col-12 col-md-6 col-lg-3"><div class="rating">${renderLines(STARS, () => '<span class="star is-full" aria-hidden="true">★</span>')}</div><blockquote class="voice-text"><p>${words}</p></blockquote><figcaption class="voice-name">${name}</figcaption></figure>`)}
</div></div></section>`
}

/**
 * Returning false from onsubmit keeps the browser from sending the form and loading the page
 * again. Each checkbox sits inside its label, so a click on the text ticks it without an id. The
 * span must directly follow the input, because the colour schemes style a ticked box's text with a
 * selector for the next sibling.
 */
function newsletterSection() {
  const interests = ['Red', 'White', 'Sparkling', 'Spirits', 'Beer', 'Events']
  return `<section class="section scheme-2 section-letter"><div class="container container-narrow text-center">
<h2 class="section-title">A letter on the first of the month</h2><p>What came in, what is nearly gone, and one recipe.</p>
<form class="letter-form" onsubmit="return false">
  <div class="input-group d-flex"><label class="visually-hidden" for="letter-email">Email</label><input id="letter-email" class="form-control" type="email" placeholder="you@example.com"><button class="btn btn-light" type="submit">Write to me</button></div>
  <fieldset class="interests"><legend class="visually-hidden">What about?</legend>${renderLines(interests, name => `<label class="form-check form-check-inline"><input class="form-check-input" type="checkbox"> <span class="form-check-label">${name}</span></label>`)}</fieldset>
</form></div></section>`
}

/**
 * Each name becomes a search in lower case, so "Gift cards" leads to gift%20cards and not to a
 * page of its own.
 */
const FOOTER_LINKS = {
  Shop: ['Wine', 'Spirits', 'Beer', 'Gift cards', 'Clubs', 'Wholesale', 'Sale'],
  Help: ['Delivery', 'Returns', 'Payment', 'Storage', 'Questions', 'Lost bottles'],
  'The house': ['Our growers', 'The cellar', 'Jobs', 'Press', 'Newport', 'Providence'],
  'Small print': ['Terms', 'Privacy', 'Cookies', 'Accessibility', 'Licences'],
}

/**
 * Four columns of two parts and an address of four make up the twelve parts of a wide row, so
 * another column would wrap. In the opening hours, the index runs from 0 for Monday: 0 to 5 get
 * the long hours, and 6, Sunday, the short ones. Changing the order of the days would therefore
 * change their hours.
 */
function footer() {
  return `<footer class="site-footer scheme-5"><div class="container"><div class="row">
${renderLines(
  Object.entries(FOOTER_LINKS),
  ([title, names]) =>
    `  <div class="footer-column col-6 col-lg-2"><h2 class="footer-title">${title}</h2><ul class="footer-list list-unstyled">${renderLines(names, name => `<li class="footer-item">${searchLink(name)}</li>`)}</ul></div>`,
)}
  <address class="footer-column footer-address col-12 col-lg-4"><h2 class="footer-title">Come by</h2><p>214 Benefit Street, Providence</p><table class="hours"><tbody>${renderLines(['Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday', 'Sunday'], (day, index) => `<tr><th scope="row">${day}</th><td>${index < 6 ? '11 to 8' : 'noon to 6'}</td></tr>`)}</tbody></table></address>
</div><p class="copyright text-center mb-0">© Tarrow & Finch · Please drink with friends</p></div></footer>`
}
