/*
 * Checks how `readRecipients` turns the bytes of a file into recipients: quoted cells, column
 * titles, delimiters, encodings, both errors and a long list. The helpers return buffers and not
 * texts, because the decoding is part of what is tested.
 */
import { expect, test } from 'vitest'
import { readRecipients } from './recipients-file'

const COLUMN_TITLES = 'Name,Email,Phone Number,Address,Gift Note'
const encode = (text: string) => new TextEncoder().encode(text).buffer
const namesIn = (file: ArrayBuffer) => readRecipients(file).map(({ name }) => name)

/**
 * The mark and the text are written in the same byte order, that of the machine, so the reader can
 * tell the order from the first two bytes.
 */
function utf16(text: string) {
  const codes = Uint16Array.from(`\uFEFF${text}`, sign => sign.charCodeAt(0))
  return codes.buffer
}

test('cells can contain quotes, delimiters and line breaks', () => {
  // Rows end with \r\n here, but the line break inside the quoted note is a plain \n and has to
  // survive. The empty row and the row of commas must not become recipients.
  const file = `${COLUMN_TITLES}\r
"Marlow, Ines",ines@mail.example,401 555 0187,"40 Quillmoor Lane, Providence, RI 02903","For ""the"" year,
drink it"\r
"Bo" Renn,bo@mail.example,,,"Never closed\r
\r
,,,,\r
Mara,,,, "Last one" \r
Noor,`
  // Extra fields are ignored by this comparison, but the number of recipients must match.
  expect(readRecipients(encode(file))).toMatchObject([
    {
      name: 'Marlow, Ines',
      address: '40 Quillmoor Lane, Providence, RI 02903',
      gift_note: 'For "the" year,\ndrink it',
    },
    { name: '"Bo" Renn', phone_number: '', gift_note: '"Never closed' },
    { name: 'Mara', gift_note: 'Last one' },
    { name: 'Noor', email: '', gift_note: '' },
  ])
})

test.each([
  ['UTF-8 with a byte order mark', encode('\uFEFFname;phone_number\nZoë;1')],
  ['UTF-16 with tabs', utf16('E-Mail\tPhone Number\tNAME\n\t1\tZoë')],
  ['Windows-1252', Uint8Array.from('Phone|Name\n1|Zo\xEB', sign => sign.charCodeAt(0)).buffer],
])('a file can be in %s', (_, file) => {
  expect(namesIn(file)).toEqual(['Zoë'])
})

test('the error for a file without recipients says what is missing', () => {
  for (const none of ['', 'PK\x03\x04\0\0', 'Who,Where\nInes,Providence'])
    expect(() => readRecipients(encode(none))).toThrow('none of the columns Name, Email')
  for (const nobody of [COLUMN_TITLES, `${COLUMN_TITLES}\n,,,,\n\n`])
    expect(() => readRecipients(encode(nobody))).toThrow('no recipients')
})

test('10,000 rows with unclosed quotes can be read', () => {
  // The next quote is always followed by "g" and not by a delimiter or a line end, so it can't
  // close the cell.
  const rows = Array.from(
    { length: 10_000 },
    (_, index) => `Guest ${index},"g${index}@mail.example`,
  )
  expect(namesIn(encode([COLUMN_TITLES, ...rows].join('\n')))).toHaveLength(10_000)
})
