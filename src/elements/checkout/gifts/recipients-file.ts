/** What a list of recipients says of each, by the columns of its first line. */
export const COLUMNS = {
  name: 'Name',
  email: 'Email',
  phone_number: 'Phone Number',
  address: 'Address',
  gift_note: 'Gift Note',
}

type Column = keyof typeof COLUMNS
/** As it is sent; the address is one text. What the file lacks is empty. */
type RecipientRow = Record<Column, string>

const NAMES = Object.keys(COLUMNS) as Column[]
const DELIMITERS = [',', ';', '\t', '|']

/** The recipients in a spreadsheet's file. Fails with what it lacks when it has none. */
export function readRecipients(file: ArrayBuffer): RecipientRow[] {
  const text = textIn(file).trimStart()
  const [delimiter, places] = DELIMITERS.map(delimiter => {
    const titles = rowsOf(/.*/.exec(text)![0], delimiter)[0]?.map(plain) ?? []
    return [delimiter, NAMES.map(name => titles.indexOf(plain(name)))] as const
  }).reduce((best, other) => (countOf(other[1]) > countOf(best[1]) ? other : best))
  if (!countOf(places)) {
    const columns = Object.values(COLUMNS).join(', ')
    throw new Error(`The first line of this list has none of the columns ${columns}.`)
  }
  const recipients = rowsOf(text, delimiter)
    .slice(1)
    .map(cells => places.map(place => cells[place]?.trim() ?? ''))
    // Spreadsheets end with rows of nothing but delimiters.
    .filter(cells => cells.some(Boolean))
    .map(cells => Object.fromEntries(NAMES.map((name, i) => [name, cells[i]])) as RecipientRow)
  if (recipients.length) return recipients
  throw new Error('This list has no recipients below its first line.')
}

/** How many columns are there. */
function countOf(places: readonly number[]): number {
  return places.filter(place => place >= 0).length
}

/** "Phone Number", "phone_number" and "phone-number" are one column. */
function plain(title: string): string {
  return title.toLowerCase().replace(/[^a-z]/g, '')
}

/** Spreadsheets write what their system does; the oldest encoding takes any file, and so comes last. */
function textIn(file: ArrayBuffer): string {
  const mark = new Uint8Array(file.slice(0, 2)).join()
  if (mark === '255,254') return new TextDecoder('utf-16le').decode(file)
  if (mark === '254,255') return new TextDecoder('utf-16be').decode(file)
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(file)
  } catch {
    return new TextDecoder('windows-1252').decode(file)
  }
}

/**
 * A quoted cell may hold delimiters, line breaks and doubled quotes. A quote that nothing closes is a
 * sign like any other, or it would swallow everybody below.
 */
function rowsOf(text: string, delimiter: string): string[][] {
  const next = `[${delimiter}\\r\\n]|$`
  const quoted = ` *"([^"]*(?:""[^"]*)*)" *(?=${next})`
  const cell = new RegExp(`(?:${quoted}|([^${delimiter}\\r\\n]*))(\\r\\n|${next})`, 'y')
  const rows: string[][] = []
  let row: string[] = []
  while (cell.lastIndex < text.length) {
    const [, quoted, bare = '', end] = cell.exec(text)!
    row.push(quoted?.replaceAll('""', '"') ?? bare)
    if (end === delimiter && cell.lastIndex < text.length) continue
    rows.push(row)
    row = []
  }
  return rows
}
