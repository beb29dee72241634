/*
 * Draws a store's opening hours, and its delivery hours if the record has `delivery` set. With
 * `isMobile`, a button with today's hours can stand in for the tables of the whole week. The
 * `StoreHours` object of the record decides whether there are hours to show and hands out the week
 * of each kind. `Today` and `Week` then turn the record's own times into text, and cross out the
 * usual hours where a day has `original_hours`.
 */
import { Component } from 'preact'
import type { MerchantRecord, WeekHours } from '../client/records/merchant'
import { capitalize } from '../tools/capitalize'
import { convertDate, hoursText, today, todaysHours } from './hour-texts'
import { getStoreHours } from './store-hours'

interface StoreHoursTableProps {
  merchant?: MerchantRecord | null
  /** Shows the whole week from the start, even if `isMobile` is set. */
  startOpen?: boolean
  /** Whether a tap on today's hours shows the whole week. */
  allowClick?: boolean
  /** Shows only today's hours at first, to save space. */
  isMobile?: boolean
}

/** A store's opening hours and delivery hours. */
export class StoreHoursTable extends Component<StoreHoursTableProps> {
  /**
   * The field is set once per instance, so a later change of `startOpen` has no effect. Nothing
   * here sets it back to false.
   */
  private isWeekVisible = this.props.startOpen ?? false

  render({ merchant, allowClick, isMobile }: StoreHoursTableProps) {
    if (!merchant) return null
    // `getStoreHours` keeps one object per record, so drawing the same record again doesn't build
    // another.
    const hours = getStoreHours(merchant)
    // `type` is also the key under which `StoreHours` keeps the week, so a new kind needs an entry
    // there too. A kind without a week gets a table without rows.
    const kinds = [
      { type: 'pick_up', title: 'Store Hours' },
      ...(merchant.delivery ? [{ type: 'delivery', title: 'Delivery Hours' }] : []),
    ]
    return (
      <section class="store-hours" aria-label="Store Hours">
        {!hours.hasStoreHours() && (
          <p>
            <i class="fa fa-clock-o" /> No Store Hours
          </p>
        )}
        {hours.hasStoreHours() && isMobile && !this.isWeekVisible && (
          <button
            type="button"
            class="pm-item"
            aria-expanded={false}
            disabled={!allowClick}
            onClick={() => {
              this.isWeekVisible = true
            }}
          >
            <i class="fa fa-clock" />
            <span class="pm-item-text">
              {kinds.map(({ type, title }) => (
                <span key={type}>
                  Today's {title}: <Today week={hours.storeHoursFor(type)} />
                </span>
              ))}
            </span>
            {allowClick && <i class="fa fa-chevron-down pm-item-end" />}
          </button>
        )}
        {hours.hasStoreHours() &&
          (!isMobile || this.isWeekVisible) &&
          kinds.map(({ type, title }) => (
            <Week key={type} type={type} title={title} week={hours.storeHoursFor(type) ?? {}} />
          ))}
      </section>
    )
  }
}

/** Today's hours. If a holiday has changed them, the usual hours are struck through. */
function Today({ week }: { week?: WeekHours }) {
  const day = todaysHours(week)
  return (
    <>
      <span>{hoursText(day)}</span>{' '}
      {day?.original_hours && <del class="exception-time">{hoursText(day.original_hours)}</del>}
    </>
  )
}

/**
 * Rows follow the order of the keys in the record. A missing opening is shown as a text such as
 * "Closed", while a missing closing leaves its cell empty. That is why the crossed-out opening is
 * guarded by `original_hours`: without the guard, ordinary days would get a crossed-out "Closed"
 * too.
 */
function Week({ type, title, week }: { type: string; title: string; week: WeekHours }) {
  return (
    <table class="store-hours-week">
      <caption>{title}</caption>
      <thead>
        <tr>
          <th scope="col">Day</th>
          <th scope="col">Open</th>
          <th scope="col">Closed</th>
        </tr>
      </thead>
      <tbody>
        {Object.entries(week).map(([name, day]) => (
          <tr key={name} class={name === today() ? 'today' : ''}>
            <th scope="row">
              {capitalize(name)}
              {day?.message && <small>{day.message}</small>}
            </th>
            <td>
              {day?.original_hours && (
                <CrossedOutTime
                  hours={convertDate(day.original_hours.opening ?? null, true, type)}
                />
              )}
              {convertDate(day?.opening ?? null, true, type)}
            </td>
            <td>
              <CrossedOutTime hours={convertDate(day?.original_hours?.closing)} />
              {convertDate(day?.closing)}
            </td>
          </tr>
        ))}
      </tbody>
    </table>
  )
}

/** A usual time that doesn't apply on this day, like "9:00 am" or "Closed". */
function CrossedOutTime({ hours }: { hours?: string | null }) {
  // Null and empty texts draw nothing, so the closing column can pass on the result of
  // `convertDate` unchecked.
  return hours ? <del>{hours}</del> : null
}
