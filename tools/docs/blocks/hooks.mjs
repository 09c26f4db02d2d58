// hooks [FOLDER…]: the hooks that any screen may use.
import { byName, firstSentence, inCell, readCode, signature, table, words } from '../code.mjs'
import { filesBelow } from '../files.mjs'

export default (folders) =>
  table(
    ['Hook', 'What it does', 'Where'],
    (folders.length ? folders : ['shared/hooks', 'core'])
      .flatMap((folder) => filesBelow(`app/src/${folder}`, /(?<!\.test)\.tsx?$/))
      .flatMap((file) => [...readCode(file).declared.values()])
      .filter(({ name, isExported, parameters }) => isExported && parameters && /^use[A-Z]/.test(name))
      .sort(byName)
      .map((hook) => [
        inCell(signature(hook)),
        words(firstSentence(hook.comment)),
        `\`${hook.path.replace(/^app\/src\/|\/[^/]+$/g, '')}\``,
      ]),
  )
