// Drawings can be drawn. The build would stop at one that can't.
export default async function drawings(documents) {
  const problems = []
  for (const { path, lines } of documents) {
    for (const [index, { language, number }] of lines.entries()) {
      // Only the line that opens a block goes on; those after it have a neighbour of the same
      // language above.
      if (language !== 'mermaid' || lines[index - 1]?.language === 'mermaid') continue
      const rest = lines.slice(index + 1)
      const text = rest
        .slice(
          0,
          rest.findIndex((line) => line.text.startsWith('```')),
        )
        .map((line) => line.text)
      const { default: mermaid } = await import('mermaid')
      await mermaid.parse(text.join('\n')).catch(({ line = 1, shortMessage, message }) => {
        problems.push({ path, line: number + line, text: shortMessage ?? message })
      })
    }
  }
  return problems
}
