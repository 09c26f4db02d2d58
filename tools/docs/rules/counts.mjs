// Guides for users: how many there are of something, such as "86 PDF tools", is what the code counts.
import { literalOf, readCode } from '../code.mjs'
import { filesBelow } from '../files.mjs'

const data = 'app/src/data'
const listIn = (file, name) => Object.keys(literalOf(readCode(file).declared.get(name).node.init)).length

/** What guides may count. A new noun needs a line here. */
const counted = {
  'PDF tools': () => filesBelow(`${data}/pdf-tools/tools`, /(?<!\.test)\.ts$/).length,
  'collective agreements': () => filesBelow(`${data}/time-tracking/agreements`).length,
  'device categories': () => listIn(`${data}/devices/deviceCategories.ts`, 'DEVICE_CATEGORIES'),
  departments: () => listIn(`${data}/collab/crewRoles.ts`, 'CREW_DEPARTMENT_ORDER'),
  'error codes': () => listIn('app/src/shared/services/errorCodes.ts', 'errorCodes'),
  'help topics': () => filesBelow('app/src/features/help/data/help-content/en').length,
}
const sentence = new RegExp(`\\b(\\d+) (${Object.keys(counted).join('|')})\\b`, 'g')

export default function* counts(documents) {
  for (const { path, lines } of documents.filter(({ path }) => path.startsWith('docs/user/'))) {
    for (const { is, text, number: line } of lines) {
      if (is === 'text') {
        for (const [, said, noun] of text.matchAll(sentence)) {
          const count = counted[noun]()
          if (Number(said) !== count) yield { path, line, text: `there are ${count} ${noun}, not ${said}` }
        }
      }
    }
  }
}
