// plugins: what the pages ask of a phone's shell.
import { readCode, table } from '../code.mjs'
import { filesBelow, readText } from '../files.mjs'

/** As in "addListener('backButton')": the shell has to know the events by their names. */
function callsOf(path, type) {
  const { declared, code } = readCode(path)
  return (declared.get(type)?.node.body.body ?? []).map((member) => {
    const [, event] = /event: '(\w+)'/.exec(code.slice(member.start, member.end)) ?? []
    return `\`${member.key.name}${event ? `('${event}')` : ''}\``
  })
}

export default () => {
  const plugins = new Map()
  for (const path of filesBelow('app/src', /(?<!\.test)\.tsx?$/)) {
    for (const [, type, name] of readText(path).matchAll(/loadPlugin<(\w+)>\('(\w+)'\)/g)) {
      const { calls = new Set(), places = new Set() } = plugins.get(name) ?? {}
      for (const call of callsOf(path, type)) calls.add(call)
      places.add(`\`${path.replace(/^app\/src\/|\.tsx?$/g, '')}\``)
      plugins.set(name, { calls, places })
    }
  }
  return table(
    ['Plugin', 'What is called', 'Where'],
    [...plugins]
      .sort(([a], [b]) => a.localeCompare(b, 'en'))
      .map(([name, { calls, places }]) => [`\`${name}\``, [...calls].join(', '), [...places].join(', ')]),
  )
}
