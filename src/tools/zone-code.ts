/** The initials of the device's time zone as it is named at a moment: "EST", "EDT". */
export function zoneCode(time: Date): string {
  const parts = new Intl.DateTimeFormat('en-US', { timeZoneName: 'long' }).formatToParts(time)
  const name = parts.find(part => part.type === 'timeZoneName')?.value ?? ''
  return name.replace(/(\S)\S*\s*/g, '$1')
}
