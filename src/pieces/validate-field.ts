type FieldRule =
  'required' | 'type' | 'pattern' | 'minlength' | 'maxlength' | 'match' | 'min' | 'max'

/** Error messages that one field has for some rules, in place of the usual messages. */
export type FieldMessages = Partial<Record<FieldRule, string>>

/** Rules that our code checks, because browsers don't check them, or not reliably. */
export interface TextRules {
  /**
   * A regular expression for the whole text, or a function for rules that need more, like a card number's
   * check digit.
   */
  pattern?: string | ((text: string) => boolean)
  /** A text that the shopper has to type again in this field, like a new password. */
  textToRepeat?: string
}

type FieldElement = HTMLInputElement | HTMLTextAreaElement | HTMLSelectElement

/**
 * Checks a field's text, and tells the browser whether it is valid: a form with an invalid field must not be
 * sent. Returns the error message for the first rule that the text breaks, or undefined if it breaks none.
 */
export function validateField(
  field: FieldElement,
  rules: TextRules,
  messages: FieldMessages = {},
): string | undefined {
  const rule = failedRule(field, rules)
  field.setCustomValidity(rule ?? '')
  return rule && (messages[rule] ?? usualMessage(rule, field))
}

function failedRule(field: FieldElement, rules: TextRules): FieldRule | undefined {
  const { validity } = field
  if (validity.valueMissing && !validity.badInput) return 'required'
  if (validity.typeMismatch || validity.badInput) return 'type'
  return failedTextRule(field, rules) ?? failedMinOrMax(validity)
}

/**
 * Checks what browsers miss: they ignore a `pattern` that is invalid in the newest syntax of regular
 * expressions, like "[-. ]", and check a text's length only if the shopper has typed the text.
 */
function failedTextRule(
  field: FieldElement,
  { pattern, textToRepeat }: TextRules,
): FieldRule | undefined {
  const { value } = field
  if (value) {
    if (pattern && !matches(value, pattern)) return 'pattern'
    const [minLength, maxLength] = lengthLimits(field)
    if (value.length < minLength) return 'minlength'
    if (value.length > maxLength) return 'maxlength'
  }
  if (textToRepeat !== undefined && textToRepeat !== value) return 'match'
}

function matches(text: string, pattern: NonNullable<TextRules['pattern']>) {
  if (typeof pattern === 'function') return pattern(text)
  return new RegExp(`^(?:${pattern})$`, 'u').test(text)
}

function lengthLimits(field: FieldElement): [number, number] {
  if (!('maxLength' in field)) return [0, Infinity]
  return [field.minLength, field.maxLength < 0 ? Infinity : field.maxLength]
}

function failedMinOrMax(validity: ValidityState): FieldRule | undefined {
  if (validity.rangeUnderflow) return 'min'
  if (validity.rangeOverflow) return 'max'
}

const TYPE_MESSAGES: Record<string, string> = {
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
  const [minLength, maxLength] = lengthLimits(field)
  switch (rule) {
    case 'required':
      return 'This field is required'
    case 'type':
      return TYPE_MESSAGES[type]
    case 'pattern':
      return 'Invalid input format'
    case 'minlength':
      return `Please use at least ${minLength} characters`
    case 'maxlength':
      return `Please do not exceed ${maxLength} characters`
    case 'match':
      return `The ${type === 'password' ? 'passwords' : 'values'} should match`
    case 'min':
      return minOrMaxMessage(type, (field as HTMLInputElement).min, 'after', 'at least')
    case 'max':
      return minOrMaxMessage(type, (field as HTMLInputElement).max, 'before', 'at max')
  }
}

function minOrMaxMessage(type: string, limit: string, dateWord: string, numberWord: string) {
  if (type === 'time') return `The time provided should ${dateWord} ${limit.slice(0, 5)}`
  if (type === 'number') return `The number provided should be ${numberWord} ${limit}`
  if (type !== 'date') return undefined
  return `The date provided should be ${dateWord} ${limit.split('-').reverse().join('.')}`
}
