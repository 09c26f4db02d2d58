// The first comment of each tool in a folder, as a table of what there is.
import { table, words } from './code.mjs'
import { filesBelow, readText } from './files.mjs'

export const firstComment = (file) =>
  (/^(?:\/\/.*\n)+/.exec(readText(file))?.[0] ?? '')
    .replaceAll(/^\/\/ ?/gm, '')
    .replaceAll('\n', ' ')
    .trim()

export const commentsOf = (folder, columns, rowOf) =>
  table(
    columns,
    filesBelow(folder, /\.mjs$/)
      .sort()
      .map((file) => rowOf(words(firstComment(file)), file.replace(/.*\/|\.mjs$/g, ''))),
  )
