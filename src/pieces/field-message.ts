/** What a field asks of its text, by the first rule that its text fails. */
type FieldRule =
  'required' | 'type' | 'pattern' | 'minlength' | 'maxlength' | 'match' | 'min' | 'max'

/** Texts of a field's own, in place of the usual ones. */
export type FieldMessages = Partial<Record<FieldRule, string>>

/** The rules that a browser can't be trusted with. */
export interface OwnRules {
  /** A grammar; or a test, where no grammar can tell, as with a card's last digit. */
  pattern?: string | ((text: string) => boolean)
  /** The text that this one has to repeat. */
  match?: string
}

type FieldElement = HTMLInputElement | HTMLTextAreaElement | HTMLSelectElement

/** What to tell the shopper about a field, or nothing when its text will do. */
export function fieldMessage(
  field: FieldElement,
  rules: OwnRules,
  messages: FieldMessages = {},
): string | undefined {
  const rule = failedRule(field, rules)
  // Also for the form, which asks its fields before it sends anything.
  field.setCustomValidity(rule ?? '')
  return rule && (messages[rule] ?? usualMessage(rule, field))
}

function failedRule(field: FieldElement, rules: OwnRules): FieldRule | undefined {
  const { validity } = field
  if (validity.valueMissing && !validity.badInput) return 'required'
  if (validity.typeMismatch || validity.badInput) return 'type'
  return failedOwnRule(field, rules) ?? failedLimit(validity)
}

/**
 * Browsers skip a pattern that their newest grammar refuses, like "[-. ]", without a word; and they
 * count letters only while somebody types, not in a text that was there before.
 */
function failedOwnRule(field: FieldElement, { pattern, match }: OwnRules): FieldRule | undefined {
  const { value } = field
  if (value) {
    if (pattern && !matches(value, pattern)) return 'pattern'
    const [least, most] = lengthsOf(field)
    if (value.length < least) return 'minlength'
    if (value.length > most) return 'maxlength'
  }
  if (match !== undefined && match !== value) return 'match'
}

function matches(text: string, pattern: NonNullable<OwnRules['pattern']>) {
  if (typeof pattern === 'function') return pattern(text)
  return new RegExp(`^(?:${pattern})$`, 'u').test(text)
}

function lengthsOf(field: FieldElement): [number, number] {
  if (!('maxLength' in field)) return [0, Infinity]
  return [field.minLength, field.maxLength < 0 ? Infinity : field.maxLength]
}

function failedLimit(validity: ValidityState): FieldRule | undefined {
  if (validity.rangeUnderflow) return 'min'
  if (validity.rangeOverflow) return 'max'
}

const TYPES: Record<string, string> = {
  email: 'Please enter a valid e-mail',
  url: 'Please enter a valid URL',
  number: 'This field must be numeric',
  date: 'Please enter a valid date',
  time: 'Please enter a valid time',
  'datetime-local': 'Please enter a valid date and time',
  month: 'Please enter a valid month',
}

function usualMessage(rule: FieldRule, field: FieldElement): string | undefined {
  const { type } = field
  const [least, most] = lengthsOf(field)
  switch (rule) {
    case 'required':
      return 'This field is required'
    case 'type':
      return TYPES[type]
    case 'pattern':
      return 'Invalid input format'
    case 'minlength':
      return `Please use at least ${least} characters`
    case 'maxlength':
      return `Please do not exceed ${most} characters`
    case 'match':
      return `The ${type === 'password' ? 'passwords' : 'values'} should match`
    case 'min':
      return limitMessage(type, (field as HTMLInputElement).min, 'after', 'at least')
    case 'max':
      return limitMessage(type, (field as HTMLInputElement).max, 'before', 'at max')
  }
}

function limitMessage(type: string, limit: string, side: string, bound: string) {
  if (type === 'time') return `The time provided should ${side} ${limit.slice(0, 5)}`
  if (type === 'number') return `The number provided should be ${bound} ${limit}`
  if (type !== 'date') return undefined
  return `The date provided should be ${side} ${limit.split('-').reverse().join('.')}`
}
