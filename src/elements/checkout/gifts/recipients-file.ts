/** The columns of a recipients file, with the titles in its first line. */
export const RECIPIENT_COLUMNS = {
  name: 'Name',
  email: 'Email',
  phone_number: 'Phone Number',
  address: 'Address',
  gift_note: 'Gift Note',
}

type Column = keyof typeof RECIPIENT_COLUMNS
/** A recipient as the backend gets it, with the address as one text. Missing cells are empty. */
type RecipientRow = Record<Column, string>

const COLUMN_NAMES = Object.keys(RECIPIENT_COLUMNS) as Column[]
const DELIMITERS = [',', ';', '\t', '|']

/** Reads the recipients from a CSV file. If there are none, throws an error that says what is missing. */
export function readRecipients(file: ArrayBuffer): RecipientRow[] {
  const text = decode(file).trimStart()
  const [delimiter, positions] = DELIMITERS.map(delimiter => {
    const titles = parseRows(/.*/.exec(text)![0], delimiter)[0]?.map(normalizeTitle) ?? []
    return [delimiter, COLUMN_NAMES.map(name => titles.indexOf(normalizeTitle(name)))] as const
  }).reduce((best, other) =>
    countFoundColumns(other[1]) > countFoundColumns(best[1]) ? other : best,
  )
  if (!countFoundColumns(positions)) {
    const columns = Object.values(RECIPIENT_COLUMNS).join(', ')
    throw new Error(`The first line of this list has none of the columns ${columns}.`)
  }
  const recipients = parseRows(text, delimiter)
    .slice(1)
    .map(cells => positions.map(position => cells[position]?.trim() ?? ''))
    // Leaves out empty rows: files from spreadsheets often end with rows that have only delimiters.
    .filter(cells => cells.some(Boolean))
    .map(
      cells => Object.fromEntries(COLUMN_NAMES.map((name, i) => [name, cells[i]])) as RecipientRow,
    )
  if (recipients.length) return recipients
  throw new Error('This list has no recipients below its first line.')
}

/** How many columns were found. A missing column has the position -1. */
function countFoundColumns(positions: readonly number[]): number {
  return positions.filter(position => position >= 0).length
}

/** Makes titles comparable: "Phone Number", "phone_number" and "phone-number" are the same column. */
function normalizeTitle(title: string): string {
  return title.toLowerCase().replace(/[^a-z]/g, '')
}

/** Spreadsheet programs use different encodings. Windows-1252 can decode any file, so it is tried last. */
function decode(file: ArrayBuffer): string {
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
 * Splits a text into rows and cells. A quoted cell can contain delimiters, line breaks and doubled quotes. A
 * quote that is never closed is a normal character: otherwise its cell would contain all rows below.
 */
function parseRows(text: string, delimiter: string): string[][] {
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
