// Examples in the library are excerpts of the code that runs.
const isCode = /^(tsx?|jsx?|sql|css)$/

export default function* examples(documents) {
  for (const { path, lines } of documents) {
    if (!path.startsWith('docs/')) continue
    for (const [index, { is, isMade, language, number }] of lines.entries()) {
      if (is === 'code' && !isMade && isCode.test(language ?? '') && lines[index - 1]?.is !== 'code')
        yield { path, line: number, text: 'take the example from the code: <!-- made: code FILE#NAME -->' }
    }
  }
}
