/** The initials of the device's time zone at a given time: "EST", or "EDT" in summer. */
export function timeZoneCode(time: Date): string {
  const parts = new Intl.DateTimeFormat('en-US', { timeZoneName: 'long' }).formatToParts(time)
  const name = parts.find(part => part.type === 'timeZoneName')?.value ?? ''
  return name.replace(/(\S)\S*\s*/g, '$1')
}
