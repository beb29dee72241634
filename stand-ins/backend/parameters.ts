/** A parameter of a request. Numbers and flags are texts, too: "7" and "true". */
export type ParameterValue = string | ParameterValue[] | RequestParameters
export interface RequestParameters {
  [name: string]: ParameterValue
}

/** Reads `a=1&order[products][0][id]=7&ids[]=x&ids[]=y` into records and lists. */
export function decodeParameters(encoded: string): RequestParameters {
  const root: NestedValues = new Map()
  for (const [name, value] of new URLSearchParams(encoded)) {
    let node = root
    const steps = splitName(name)
    const last = steps.pop()!
    for (const step of steps) {
      const key = step || String(node.size)
      let next = node.get(key)
      if (!(next instanceof Map)) {
        next = new Map()
        node.set(key, next)
      }
      node = next
    }
    node.set(last || String(node.size), value)
  }
  return Object.fromEntries([...root].map(([name, value]) => [name, toParameter(value)]))
}

type NestedValues = Map<string, string | NestedValues>

/**
 * Splits a parameter's name: `a[b][]` becomes "a", "b" and "". An empty text means that the value is added
 * to a list.
 */
function splitName(name: string): string[] {
  const outer = name.indexOf('[')
  if (outer < 1 || !name.endsWith(']')) return [name]
  return [name.slice(0, outer), ...name.slice(outer + 1, -1).split('][')]
}

/** Turns maps into records, and maps with the keys 0, 1, 2 and so on into lists. */
function toParameter(value: string | NestedValues): ParameterValue {
  if (typeof value === 'string') return value
  const isList = [...value.keys()].every((key, index) => key === String(index))
  return isList
    ? [...value.values()].map(toParameter)
    : Object.fromEntries([...value].map(([name, inner]) => [name, toParameter(inner)]))
}

export function textOf(value: ParameterValue | undefined): string {
  return typeof value === 'string' ? value : ''
}

export function numberOf(value: ParameterValue | undefined, otherwise = 0): number {
  const number = Number.parseFloat(textOf(value))
  return Number.isFinite(number) ? number : otherwise
}

export function flagOf(value: ParameterValue | undefined): boolean {
  return value === 'true'
}

/** Clients leave out empty lists, so a missing or empty value becomes an empty list. */
export function listOf(value: ParameterValue | undefined): ParameterValue[] {
  if (Array.isArray(value)) return value
  return value === undefined || value === '' ? [] : [value]
}

export function textsOf(value: ParameterValue | undefined): string[] {
  return listOf(value).map(textOf)
}

export function recordOf(value: ParameterValue | undefined): RequestParameters {
  return typeof value === 'object' && !Array.isArray(value) ? value : {}
}
