// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { call } from '../bridge/remote-function'
import { BaseWidget } from './base-widget'
import { StoreFrontWidget } from './store-front-widget'

const STORE = '64b0c7d1e2f3a4b5c6d7e801'

// On a busy machine, the frame would load a URL after the test's page has closed.
vi.spyOn(BaseWidget.prototype, 'updateUrl').mockImplementation(() => {})
