// errors SECTION: the error codes that a section of the guide explains, such as "errors storage-errors".
import { readCode, table, words } from '../code.mjs'

export default ([section]) => {
  const { declared, above } = readCode('app/src/shared/services/errorCodes.ts')
  const { properties } = declared.get('errorCodes').node.init.expression
  return table(
    ['Code', 'What happened', 'What to do'],
    properties
      .filter(({ value }) => value.value === section)
      .map((entry) => {
        const comment = above(entry.start)
          ?.value.replace(/\s*\n\s*\*?\s*/g, ' ')
          .replace(/^\*?\s*|\s*$/g, '')
        const [, cause = '', advice = ''] = /^(.*?) To do: (.*)$/.exec(comment) ?? []
        return [
          `\`${entry.key.name}\``,
          words(cause),
          words(advice.charAt(0).toUpperCase() + advice.slice(1)),
        ]
      }),
  )
}
