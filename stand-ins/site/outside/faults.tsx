import { type ExternalService, POSSIBLE_FAULTS, simulatedFaults } from '../../simulated-faults'

/**
 * Switches that simulate faults of other companies' services, such as maps and payments. They affect all
 * open pages, also a cart or a checkout.
 */
export function FaultSwitches() {
  const services = Object.keys(POSSIBLE_FAULTS) as ExternalService[]
  return (
    <div class="outside-row">
      {services.map(service => (
        <label key={service}>
          {toCaption(service)}
          <select
            value={simulatedFaults.get(service) ?? ''}
            onChange={({ currentTarget }) =>
              simulatedFaults.set(service, (currentTarget.value || undefined) as never)
            }
          >
            <option value="">works</option>
            {POSSIBLE_FAULTS[service].map(fault => (
              <option key={fault}>{fault}</option>
            ))}
          </select>
        </label>
      ))}
    </div>
  )
}

function toCaption(name: string) {
  return name
    .replace(/^[a-z]/, first => first.toUpperCase())
    .replace(/[A-Z]/g, ' $&')
    .trim()
}
