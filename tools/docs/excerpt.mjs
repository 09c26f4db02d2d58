// Takes what stands below a heading of one document into another.
import { headingsOf, pathFrom, pathTo } from './documents.mjs'

/** Its headings and links fit the place where they go: below the last heading before `line` of `document`. */
export function textBelow(heading, source, document, line) {
  const level = headingsOf(document).findLast((above) => above.line < line)?.level ?? 1
  const next = headingsOf(source).find((other) => other.line > heading.line && other.level <= heading.level)
  return source.lines
    .slice(heading.line, next && next.line - 1)
    .filter(({ is }) => is !== 'mark')
    .map(({ is, text }) => {
      if (is !== 'text') return text
      return text
        .replace(/^#+(?= )/, (marks) => '#'.repeat(Math.min(6, marks.length + level - heading.level)))
        .replace(
          /\]\((?!\w+:|#)([^)#\s]+)/g,
          (_, to) => `](${pathFrom(document.path, pathTo(source.path, to))}`,
        )
    })
    .join('\n')
    .replace(/\n---\s*$/, '')
    .trim()
}
