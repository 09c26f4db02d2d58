// aliases: short beginnings of import paths.
import { join } from 'node:path'
import { table } from '../code.mjs'
import { readJson } from '../files.mjs'

export default () =>
  table(
    ['Import', 'Folder'],
    Object.entries(readJson('app/tsconfig.json').compilerOptions.paths).map(([alias, [target]]) => [
      `\`${alias.replace('*', '…')}\``,
      `\`${join('app', target).replaceAll('\\', '/').replace('/*', '')}\``,
    ]),
  )
