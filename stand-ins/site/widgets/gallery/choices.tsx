/*
 * Shows the pieces with which a user picks something: choices, checkboxes, fields, a stepper,
 * stars and tabs. All of them are controlled from outside: a piece gets its value from one shared
 * object, reports a change through a callback, and shows it once it is rendered again with the new
 * value.
 */
import { Checkbox, Switch } from '../../../../src/pieces/checkbox'
import { Choice, ChoiceRow } from '../../../../src/pieces/choice'
import { Field } from '../../../../src/pieces/field'
import { Stars } from '../../../../src/pieces/stars'
import { Stepper } from '../../../../src/pieces/stepper'
import { Tabs } from '../../../../src/pieces/tabs'
import { SampleSection } from './sample-section'

/**
 * The state of all samples here. It lives outside the components, so it outlasts any single
 * render. The first values must match the texts offered below, or no choice would start out as
 * chosen.
 */
const chosen = {
  size: '750ml',
  time: '5 PM - 6 PM',
  wrap: true,
  news: false,
  state: '',
  notes: '',
  bottles: 1,
  rating: 5,
  events: 'upcoming',
}

/**
 * A value is both the key that is stored and, in the panel, part of a sentence. The disabled entry
 * shows how a tab looks that can't be picked.
 */
const EVENT_TABS = [
  { value: 'upcoming', title: 'Upcoming' },
  { value: 'this_week', title: 'This Week' },
  { value: 'this_month', title: 'This Month', disabled: true },
  { value: 'past', title: 'Past' },
]

/**
 * In the two lists of choices, an entry is chosen when its text equals the stored one, so storing
 * a new text also unmarks the old entry. The sold-out size stands outside the list and has no
 * click handler.
 */
export function ChoiceSamples() {
  return (
    <SampleSection title="Choices">
      <div class="gallery-row">
        {['750ml', '375ml', '1.5L'].map(size => (
          <Choice
            chosen={size === chosen.size}
            onClick={() => {
              chosen.size = size
            }}
          >
            {size}, Bottle<small>Available</small>
          </Choice>
        ))}
        <Choice chosen={false} disabled>
          3L, Magnum<small>Sold out</small>
        </Choice>
      </div>
      <div class="pm-card">
        {['4 PM - 5 PM', '5 PM - 6 PM', '6 PM - 7 PM'].map(time => (
          <ChoiceRow
            chosen={time === chosen.time}
            onClick={() => {
              chosen.time = time
            }}
          >
            <span class="pm-note">Tomorrow, Jan 2nd</span> {time}
          </ChoiceRow>
        ))}
      </div>
      <div class="pm-card">
        <Checkbox
          checked={chosen.wrap}
          onCheck={wrap => {
            chosen.wrap = wrap
          }}
        >
          Gift wrap
        </Checkbox>
        <Switch
          checked={chosen.news}
          onCheck={news => {
            chosen.news = news
          }}
        >
          News by e-mail
        </Switch>
      </div>
      <div class="pm-form">
        <Field
          name="state"
          placeholder="State *"
          aria-label="State"
          required
          options={['Massachusetts', { value: 'RI', text: 'Rhode Island' }]}
          value={chosen.state}
          onValue={state => {
            // An option can be a plain string or a value with a text: picking "Rhode Island" is
            // meant to store RI, while Massachusetts is stored as it is shown.
            chosen.state = state
          }}
        />
        <Field
          name="notes"
          placeholder="Order notes"
          aria-label="Order notes"
          rows={3}
          maxLength={274}
          value={chosen.notes}
          onValue={notes => {
            chosen.notes = notes
          }}
        />
      </div>
    </SampleSection>
  )
}

/**
 * The limit of 3 goes with the hint about the stock, so both have to be changed together. The
 * first three star rows have no onRate and only display a rating, one of them without any; the
 * last row stores what is clicked.
 */
export function StepperAndStarSamples() {
  return (
    <SampleSection title="How many, how good">
      <div>
        <Stepper
          itemName="Barolo"
          value={chosen.bottles}
          onStep={bottles => {
            chosen.bottles = bottles
          }}
          max={3}
          minHint="Click on the trash bin to remove item from the cart"
          maxHint="We only have 3 units in stock"
        />
      </div>
      <div class="gallery-row">
        <Stars rating={4.6} /> <Stars rating={2.4} /> <Stars />
      </div>
      <div>
        <Stars
          rating={chosen.rating}
          onRate={rating => {
            chosen.rating = rating
          }}
        />
        <output>{chosen.rating} stars</output>
      </div>
    </SampleSection>
  )
}

/**
 * The panel's sentence comes from the selected value: "this_week" becomes "this week". Given a
 * string, replace() changes only the first underscore, which is enough because no value has more
 * than one.
 */
export function TabsSample() {
  return (
    <SampleSection title="One at a time">
      <Tabs
        label="Events"
        tabs={EVENT_TABS}
        selected={chosen.events}
        onSelect={events => {
          chosen.events = events
        }}
      >
        <p class="pm-note">No events are {chosen.events.replace('_', ' ')}.</p>
      </Tabs>
    </SampleSection>
  )
}
