// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { orvix } from '../client/orvix'
import { channel } from './channel'
import { stats } from './usage-stats'
import { statHandlers } from './usage-stats-handlers'

/**
 * Nothing leaves this window, so no answer comes back. The test passes the recorded call to its
 * handler itself.
 */
const post = vi.spyOn(channel(), 'post').mockImplementation(() => {})
const sendToBackend = vi.fn(async (_: unknown) => ({ result: 0 }))
orvix()._performAjaxCall = sendToBackend as never

/** Returns the calls to other windows since this function was last used. */
const takePostedCalls = () =>
  post.mock.calls.splice(0).map(([name, request]) => {
    const { inner_data } = request as { inner_data: unknown }
    // Turns "sendPingStat_request" into "sendPingStat", the key under which `statHandlers` has the
    // handler.
    return [name.replace('_request', ''), inner_data]
  })

/**
 * Neither URL expected below still has `pellmora-latlng`, and the one for the backend also lacks
 * `email`.
 */
const ping = [
  'Browser/1',
  'https://shop.example/?event-id=7&email=june@example.com&pellmora-latlng=1.5,2.5',
] as const

test.each([
  [
    () => stats.sendPing(...ping),
    [['trackLocation', 'https://shop.example/?event-id=7&email=june@example.com']],
    { _type: 'WidgetPingStat', url_origin: 'https://shop.example/?event-id=7', metadata: {} },
  ],
  [
    () => stats.sendBuy(1700000000000, { x: 10, y: 20 }, { width: 800, height: 600 }),
    [
      [
        'Analytics_dispatchAction',
        {
          action_name: 'trackEvent',
          action_params: { category: 'WidgetBuyStat', action: 'click', label: '10x20' },
        },
      ],
    ],
    { _type: 'WidgetBuyStat', button_location: { x: 10, y: 20 } },
  ],
  [
    () => stats.trackLoadEvent('StoreFrontWidget'),
    [],
    {
      _type: 'WidgetEventStat',
      widget_name: 'StoreFrontWidget',
      event_name: 'loaded',
      event_params: { url: location.href, hostname: location.hostname, referrer: '' },
    },
  ],
])(
  'a report on the use of a merchant’s page reaches the backend (%#)',
  async (report, analytics, counted) => {
    // Not awaited, because the replaced `post` brings no answer. The call must be posted before
    // `report` returns, as the next line already takes it.
    report()
    const [[name, stat] = []] = takePostedCalls()
    await statHandlers[name as keyof typeof statHandlers](stat as never)
    // The report's own call was taken above, so only calls that the handler posted are left.
    expect(takePostedCalls()).toEqual(analytics)
    // Compares only the listed fields, so `click_time` or `user_agent` can be there too.
    // `lastCall` skips the calls of earlier rows.
    expect(sendToBackend.mock.lastCall).toMatchObject([{ type: 'POST', data: counted }])
  },
)
