// The pages of the application, as its route table lists them.
import { literalOf, readCode } from './code.mjs'
import { filesBelow, readText } from './files.mjs'

const routeTable = 'app/src/app/routes/routeTable.ts'

/** Calls such as page('/contacts', 'contacts', 'Contacts'), also within others. */
const callsIn = (node) => {
  if (!node || typeof node !== 'object') return []
  if (Array.isArray(node)) return node.flatMap(callsIn)
  // A call that matches ends the descent, so its own arguments aren't searched. A callee without a
  // name, such as a method call, counts as '' and is searched further.
  if (node.type === 'CallExpression' && /page$/i.test(node.callee.name ?? ''))
    return [node.arguments.map(literalOf)]
  return Object.values(node).flatMap(callsIn)
}

let found
export function pages() {
  if (found) return found
  const files = filesBelow('app/src/features', /^routes?\.ts$/)
  // A path quoted in two files belongs to the last of them.
  const homes = new Map(
    files.flatMap((file) =>
      [...readText(file).matchAll(/(?<!under: )'(\/[^']*)'/g)].map(([, path]) => [
        path,
        /features\/([^/]+)/.exec(file)?.[1],
      ]),
    ),
  )
  const { node } = readCode(routeTable).declared.get('routeTable')
  found = callsIn(node.init).map(([path, , title]) => ({ path, title, feature: homes.get(path) }))
  return found
}

/**
 * Optional parameters go before plain ones, else their "?" would stay behind: "/contacts/:id?"
 * becomes ^/contacts(/[^/]+)?/?$, which fits both "/contacts" and "/contacts/7".
 */
const patternOf = (path) =>
  new RegExp(
    `^${path
      .replace(/\/\*$/, '(/.*)?')
      .replace(/\/:\w+\?/g, '(/[^/]+)?')
      .replace(/:\w+/g, '[^/]+')}/?$`,
  )
export const isPage = (address) =>
  pages().some(({ path }) => path === address || patternOf(path).test(address.replace(/[?#].*/, '')))
