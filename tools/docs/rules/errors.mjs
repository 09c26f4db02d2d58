// Each section of the guide to which an error code leads is there.
import { literalOf, readCode } from '../code.mjs'
import { headingsOf } from '../documents.mjs'

const guide = 'docs/user/ERROR_CODES.md'

export default function* errors(documents) {
  const document = documents.find(({ path }) => path === guide)
  if (!document) return
  const codes = literalOf(
    readCode('app/src/shared/services/errorCodes.ts').declared.get('errorCodes').node.init,
  )
  const sections = headingsOf(document).map(({ id }) => id)
  for (const [code, section] of Object.entries(codes)) {
    if (!sections.includes(section))
      yield { path: guide, line: 1, text: `${code} leads to #${section}, which is no heading` }
  }
}
