/** Not "<p.falk@example.org>", which is somebody's address. */
const tag = /<\/?(a|b|br|div|i|li|p|span|u|ul)(\s[^>]*|\/)?>/i

/** Some calendars write notes as a page: "<b>Car park</b><br>at the north gate". */
export function plainNotes(notes: string): string {
  if (!tag.test(notes)) return notes
  const lines = notes.replace(/<br\b[^>]*>|<\/(div|li|p|ul)>/gi, '$&\n')
  const { body } = new DOMParser().parseFromString(lines, 'text/html')
  for (const link of body.querySelectorAll('a[href]')) {
    const address = link.getAttribute('href') ?? ''
    if (!link.textContent?.includes(address)) link.append(` (${address})`)
  }
  return (body.textContent ?? '')
    .replaceAll('\u00a0', ' ')
    .replace(/\n{3,}/g, '\n\n')
    .trim()
}
