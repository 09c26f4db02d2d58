// A document says its date in one form, at its top or at its end.
export default function* stamps(documents) {
  for (const { path, lines } of documents) {
    const top = lines.find(({ is, text }) => is === 'matter' && /^lastUpdated:/.test(text))
    const end = lines.find(({ is, text }) => is === 'text' && text.startsWith('**Last Updated:**'))
    if (top && end) yield { path, line: end.number, text: 'the date stands at the top already' }
  }
}
