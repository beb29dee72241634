/*
 * Draws a select for each key of `POSSIBLE_FAULTS` and writes a choice into `simulatedFaults` at
 * once. The component keeps no state of its own: the selected value is read from there at each
 * render, and "works" is stored as `undefined`.
 */
import { type FaultSetting, POSSIBLE_FAULTS, simulatedFaults } from '../../simulated-faults'

/** Simulates faults of other companies' services on all open pages, also in a cart or a checkout. */
export function FaultSwitches() {
  const settings = Object.keys(POSSIBLE_FAULTS) as FaultSetting[]
  return (
    <div class="outside-row">
      {settings.map(setting => (
        <label key={setting}>
          {toCaption(setting)}
          <select
            value={simulatedFaults.get(setting) ?? ''}
            onChange={({ currentTarget }) =>
              simulatedFaults.set(setting, (currentTarget.value || undefined) as never)
            }
          >
            <option value="">works</option>
            {POSSIBLE_FAULTS[setting].map(fault => (
              <option key={fault}>{fault}</option>
            ))}
          </select>
        </label>
      ))}
    </div>
  )
}

/**
 * Splits a name at its capitals: `cardFields` becomes ` Card Fields`, and `trim` takes off the
 * space before the first word. Capitals in a row are split as well, so `mapsAPI` gives "Maps A P
 * I".
 */
function toCaption(name: string) {
  return name
    .replace(/^[a-z]/, first => first.toUpperCase())
    .replace(/[A-Z]/g, ' $&')
    .trim()
}
