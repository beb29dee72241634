/** What a field asks of its text, by the first rule that its text fails. */
export type FieldRule =
  'required' | 'type' | 'pattern' | 'minlength' | 'maxlength' | 'match' | 'min' | 'max'

/** Texts of a field's own, in place of the usual ones. */
export type FieldMessages = Partial<Record<FieldRule, string>>

/** What to tell the shopper about a field, or nothing when its text will do. */
export function fieldMessage(
  input: HTMLInputElement,
  messages: FieldMessages = {},
): string | undefined {
  const rule = failedRule(input.validity)
  return rule && (messages[rule] ?? usualMessage(rule, input))
}

function failedRule(validity: ValidityState): FieldRule | undefined {
  if (validity.valueMissing && !validity.badInput) return 'required'
  if (validity.typeMismatch || validity.badInput) return 'type'
  if (validity.patternMismatch) return 'pattern'
  if (validity.tooShort) return 'minlength'
  if (validity.tooLong) return 'maxlength'
  if (validity.customError) return 'match'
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

function usualMessage(rule: FieldRule, input: HTMLInputElement): string | undefined {
  const { type, minLength, maxLength } = input
  switch (rule) {
    case 'required':
      return 'This field is required'
    case 'type':
      return TYPES[type]
    case 'pattern':
      return 'Invalid input format'
    case 'minlength':
      return `Please use at least ${minLength} characters`
    case 'maxlength':
      return `Please do not exceed ${maxLength} characters`
    case 'match':
      return `The ${type === 'password' ? 'passwords' : 'values'} should match`
    case 'min':
      return limitMessage(type, input.min, 'after', 'at least')
    case 'max':
      return limitMessage(type, input.max, 'before', 'at max')
  }
}

function limitMessage(type: string, limit: string, side: string, bound: string) {
  if (type === 'time') return `The time provided should ${side} ${limit.slice(0, 5)}`
  if (type === 'number') return `The number provided should be ${bound} ${limit}`
  if (type !== 'date') return undefined
  return `The date provided should be ${side} ${limit.split('-').reverse().join('.')}`
}
