/*
 * Runs the storefront inside a React app with two routes under one base path. `App` draws the
 * links and an outlet, and the router puts either the shop or the visit page into it.
 */
import { createElement as h, useEffect, useRef } from 'react'
import { createRoot } from 'react-dom/client'
import { createBrowserRouter, Link, Outlet, ScrollRestoration } from 'react-router'
import { RouterProvider } from 'react-router/dom'
import { pellmoraWidget } from '../pieces/widget-bundle'

function Shop() {
  const place = useRef<HTMLElement>(null)
  useEffect(() => {
    // The effect runs after the section is in the document, so the ref is set. Leaving the route
    // removes the section; coming back mounts a new one and deploys again.
    new pellmoraWidget.Storefront(place.current!, { webId: 'tarrow-finch' }).deploy()
  }, [])
  return h('section', { ref: place })
}

function App() {
  const links = [
    h(Link, { to: '/', key: 1 }, 'Shop'),
    h(Link, { to: '/visit', key: 2 }, 'Visit us'),
  ]
  return h('div', null, h('nav', null, links), h(Outlet), h(ScrollRestoration))
}

const children = [
  { index: true, Component: Shop },
  { path: 'visit', element: h('h1', null, 'The shop at the harbour') },
]
const router = createBrowserRouter([{ path: '/', Component: App, children }], {
  basename: '/routers/react/',
})

createRoot(document.getElementById('app')!).render(h(RouterProvider, { router }))
