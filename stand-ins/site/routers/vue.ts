/*
 * Runs the storefront inside a Vue app with two routes. The root draws the links and the router's
 * view, where the shop or the visit page appears.
 */
import { createApp, h } from 'vue'
import { createRouter, createWebHistory, RouterLink, RouterView } from 'vue-router'
import { pellmoraWidget } from '../pieces/widget-bundle'

const Shop = {
  mounted(this: { $el: HTMLElement }) {
    // `$el` exists from `mounted` on, so deploying can't happen earlier. Each return to the route
    // mounts a new section and deploys into it.
    new pellmoraWidget.Storefront(this.$el, { webId: 'tarrow-finch' }).deploy()
  },
  render: () => h('section'),
}

const Visit = { render: () => h('h1', 'The shop at the harbour') }

const App = {
  render: () => [
    h('nav', [
      h(RouterLink, { to: '/' }, () => 'Shop'),
      h(RouterLink, { to: '/visit' }, () => 'Visit us'),
    ]),
    h(RouterView),
  ],
}

const router = createRouter({
  history: createWebHistory('/routers/vue/'),
  routes: [
    { path: '/', component: Shop },
    { path: '/visit', component: Visit },
  ],
  scrollBehavior: (_to, _from, savedPosition) => savedPosition ?? { top: 0 },
})

createApp(App).use(router).mount('#app')
