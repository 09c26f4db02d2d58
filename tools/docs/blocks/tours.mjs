// tours [marks]: the steps of each guided tour, with the marks that they light. "tours marks" shows what carries these marks on the screen.
import { basename } from 'node:path'
import { table, words } from '../code.mjs'
import { filesBelow, readJson, readText } from '../files.mjs'

const tours = filesBelow('app/src/features/help/walkthroughs', /\.json$/)
  .filter((file) => !file.includes('/de/'))
  .map(readJson)
const marksOf = ({ target, waitFor }) => new Set([target, waitFor?.target].filter(Boolean))

/** What a component says of itself, also where several names stand in one mark. */
const mark = /data-tour(?:"|')?[=:] ?\{?["']([\w- ]+)["']/g

function listMarks() {
  const places = new Map()
  for (const file of filesBelow('app/src', /(?<!\.test)\.tsx?$/)) {
    for (const [, names] of readText(file).matchAll(mark)) {
      for (const name of names.split(' '))
        places.set(name, new Set(places.get(name)).add(`\`${basename(file).replace(/\..*/, '')}\``))
    }
  }
  const wanted = new Set(tours.flatMap(({ steps }) => steps.flatMap((step) => [...marksOf(step)])))
  return table(
    ['Mark', 'Where it stands'],
    [...wanted].sort().map((name) => [`\`${name}\``, [...(places.get(name) ?? ['nowhere'])].join(', ')]),
  )
}

export default ([part]) =>
  part === 'marks'
    ? listMarks()
    : table(
        ['Tour', 'Steps'],
        tours.map(({ title, steps }) => [
          words(title),
          steps
            .map((step) => [words(step.title), ...[...marksOf(step)].map((name) => `\`${name}\``)].join(' '))
            .join('; '),
        ]),
      )
