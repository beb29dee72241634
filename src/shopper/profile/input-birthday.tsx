import { getDaysInMonth } from 'date-fns'
import { Component } from 'preact'
import { Field, type FieldOption } from '../../pieces/field'

interface InputBirthdayProps {
  /** Like "1988-05-04". */
  date?: string
  /** Called with undefined until day, month and year are chosen. */
  onDate(date: string | undefined): void
}

type DatePart = 'year' | 'month' | 'day'

const YEAR_COUNT = 130
const MONTHS: FieldOption[] = Array.from({ length: 12 }, (_, month) => ({
  value: twoDigits(month + 1),
  text: new Date(2000, month).toLocaleDateString('en-US', { month: 'long' }),
}))

/** Three lists for day, month and year. In a calendar, shoppers would have to go back for decades. */
export class InputBirthday extends Component<InputBirthdayProps> {
  private readonly years = Array.from({ length: YEAR_COUNT }, (_, ago) =>
    String(new Date().getFullYear() - ago),
  )
  private readonly chosen: Record<DatePart, string>

  constructor(props: InputBirthdayProps) {
    super(props)
    const [year = '', month = '', day = ''] = props.date?.split('-') ?? []
    this.chosen = { year, month, day }
  }

  private choose(part: DatePart, value: string) {
    const { chosen } = this
    chosen[part] = value
    // The new month may be shorter: there is no 31 April. Then the shopper has to choose the day again.
    if (!this.days.includes(chosen.day)) chosen.day = ''
    const { year, month, day } = chosen
    this.props.onDate(year && month && day ? `${year}-${month}-${day}` : undefined)
  }

  /** The days of the chosen month, or all 31 before a month is chosen: programs that fill in forms need the list. */
  private get days(): string[] {
    const { year, month } = this.chosen
    // 2000 was a leap year.
    const length = getDaysInMonth(new Date(Number(year || 2000), Number(month || 1) - 1))
    return Array.from({ length }, (_, day) => twoDigits(day + 1))
  }

  render() {
    const { chosen, days, years } = this
    const fieldProps = (part: DatePart, title: string) => ({
      placeholder: title,
      'aria-label': title,
      autocomplete: `bday-${part}`,
      value: chosen[part],
      onValue: (value: string) => this.choose(part, value),
    })
    return (
      <div class="input-birthday">
        <Field
          {...fieldProps('day', 'Day')}
          options={days.map(value => ({ value, text: String(Number(value)) }))}
          data-autofocus
        />
        <Field {...fieldProps('month', 'Month')} options={MONTHS} />
        <Field {...fieldProps('year', 'Year')} options={years} />
      </div>
    )
  }
}

function twoDigits(number: number) {
  return String(number).padStart(2, '0')
}
