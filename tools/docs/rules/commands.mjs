// Commands exist, in `code` and in blocks for a shell: those of npm, the tools, and programs of packages.
import { codeIn } from '../documents.mjs'
import { isFile, readJson } from '../files.mjs'

const { scripts } = readJson('package.json')
const ofNpm = /^(ci|install|audit|ls|outdated|view|pkg|exec|run)$/
const isShell = /^(sh|bash|shell|console)$/

/**
 * Renamed to the shape that the loops over `codeIn` expect, so that both kinds go through one
 * loop. A block without a language is left out.
 */
export const shellLines = ({ lines }) =>
  lines
    .filter(({ is, isMade, language }) => is === 'code' && !isMade && isShell.test(language ?? ''))
    .map(({ text, number }) => ({ code: text, line: number }))

export default function* commands(documents) {
  for (const document of documents) {
    for (const { code, line } of [...codeIn(document), ...shellLines(document)]) {
      const { path } = document
      for (const [, run, name] of code.matchAll(/\bnpm (run )?([a-z][\w:-]*)/g)) {
        // After "run" only a script counts; without it, npm's own words pass too. So "npm install"
        // is fine, while "npm run install" needs a script of that name.
        if (!scripts[name] && (run || !ofNpm.test(name)))
          yield { path, line, text: `there is no command "npm ${run ?? ''}${name}"` }
      }
      for (const [, tool] of code.matchAll(/\bnode ((?:tools|backend|app)\/\S+\.m?js)/g)) {
        // A path through /dist/ passes unchecked, whether the file is there or not.
        if (!tool.includes('/dist/') && !isFile(tool)) yield { path, line, text: `there is no ${tool}` }
      }
      for (const [, program] of code.matchAll(/\bnpx ([a-z][\w-]*)/g)) {
        // On Windows, npm puts a .cmd file there. Either one will do, but packages must be
        // installed for this to find them.
        if (!isFile(`node_modules/.bin/${program}`) && !isFile(`node_modules/.bin/${program}.cmd`))
          yield { path, line, text: `no package brings the program ${program}` }
      }
    }
  }
}
