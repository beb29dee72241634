import { askOutsideService } from './ask-outside-service'

interface OutsideScript {
  /** The id of the script element, by which all our scripts in this window find that element. */
  id: string
  address: string
  /** Whether the script's global variable exists: the merchant's page may have loaded the script. */
  isLoaded(): boolean
  /** The error message for the shopper if the script doesn't load. */
  errorText: string
}

const CHECK_INTERVAL_MS = 50

/**
 * Loads the script of another company, unless the merchant's page has loaded the script already. A script
 * that failed is removed, so that the next call can try again.
 */
export async function loadOutsideScript({ id, address, isLoaded, errorText }: OutsideScript) {
  if (isLoaded()) return
  const script = findScript(id, address) ?? appendScript(id, address)
  let interval: ReturnType<typeof setInterval> | undefined
  try {
    await askOutsideService<void>((resolve, reject) => {
      interval = setInterval(() => isLoaded() && resolve(), CHECK_INTERVAL_MS)
      script.addEventListener('error', () => reject(new Error(errorText)))
    }, errorText)
  } catch (error) {
    script.remove()
    throw error
  } finally {
    clearInterval(interval)
  }
}

function findScript(id: string, address: string): HTMLScriptElement | undefined {
  const path = withoutQuery(address)
  return [...document.scripts].find(
    script => (script.id === id || withoutQuery(script.src) === path) && isEnabled(script),
  )
}

/** Cookie notices disable scripts by giving them another type, until the visitor agrees. */
function isEnabled({ type }: HTMLScriptElement) {
  return type === '' || type.includes('javascript')
}

/** The merchant's page may load the same script with another key after the "?". */
function withoutQuery(address: string) {
  return address.split('?')[0]
}

function appendScript(id: string, src: string) {
  const script = Object.assign(document.createElement('script'), { id, src, async: true })
  document.head.append(script)
  return script
}
