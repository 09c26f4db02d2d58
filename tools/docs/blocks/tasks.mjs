// tasks: the components of a feature's design by their folders, each ticked if all that it serves stands, and what is planned.
import { basename } from 'node:path'
import { Problem } from '../documents.mjs'
import { featureOf } from '../features.mjs'

const floors = { features: 'screens', core: 'edits', data: 'rules', shared: 'building blocks' }

/** "app/src/data/crew-availability" is "Crew availability". */
function titleOf(place = 'elsewhere') {
  const words = basename(place)
    .replace(/\.\w+$/, '')
    .replaceAll('-', ' ')
  return words.charAt(0).toUpperCase() + words.slice(1)
}

/** Two folders of one name say which is which: "Crew (screens)". */
function titled(place, places) {
  const title = titleOf(place)
  if (places.filter((other) => titleOf(other) === title).length < 2) return title
  const floor = place.replace(/^app\/src\//, '').split('/')[0]
  return `${title} (${floors[floor] ?? floor})`
}

export default (_, { path }) => {
  const feature = featureOf(path)
  if (!feature) throw new Problem('there is no requirements.md beside it')
  const { word, components, standing, planned, stands } = feature
  if (standing.length && !components.length)
    throw new Problem('design.md has no table "Component | Location | Responsibility"')
  const placeOf = (component) => component.places[0]
  const places = [...new Set(components.map(placeOf))]
  const groups = places.map((place) => ({
    title: titled(place, places),
    items: components
      .filter((component) => placeOf(component) === place)
      .map(({ component, purpose, ids }) => [stands([...ids].join(' ')), `${component}: ${purpose}`]),
  }))
  if (planned.length) {
    groups.push({
      title: 'Planned',
      items: planned.map(({ id, requirement }) => [false, `${requirement} (${id})`]),
    })
  }
  if (!groups.length)
    return `> Status: ${word} | Traces to: requirements.md, design.md\n\nNothing is left to do.`
  const texts = groups.map(({ title, items }, index) => {
    const letter = String.fromCharCode(65 + index)
    const lines = items.map(
      ([isDone, text], place) => `- [${isDone ? 'x' : ' '}] ${letter}${place + 1}. ${text}`,
    )
    return `### Phase ${letter}: ${title}\n\n${lines.join('\n')}`
  })
  return [`> Status: ${word} | Traces to: requirements.md, design.md`, '## Task Checklist', ...texts].join(
    '\n\n',
  )
}
