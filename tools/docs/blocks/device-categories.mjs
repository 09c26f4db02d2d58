// device-categories: the categories of the device library, each with two of its devices.
import { literalOf, readCode, table, words } from '../code.mjs'
import { filesBelow, readJson } from '../files.mjs'

const { declared } = readCode('app/src/data/devices/deviceCategories.ts')
const constant = (name) => literalOf(declared.get(name).node.init)

const catalogue = {}
for (const file of filesBelow('app/src/data/devices/catalog', /\.json$/)) {
  for (const [category, devices] of Object.entries(readJson(file)))
    catalogue[category] = { ...catalogue[category], ...devices }
}

/** "batteryHotswaps" is "Battery Hotswaps", as `formatCategoryName` has it. */
const nameOf = (category, names) =>
  names[category] ?? category.replace(/([A-Z])/g, ' $1').replace(/^./, (letter) => letter.toUpperCase())

export default () => {
  const grouped = constant('GROUPED_CATEGORIES')
  return table(
    ['Category', 'For example'],
    constant('DEVICE_CATEGORIES').map((category) => {
      const devices = catalogue[category] ?? {}
      const names = grouped.includes(category)
        ? Object.values(devices).map((group) => Object.keys(group)[0])
        : Object.keys(devices)
      return [nameOf(category, constant('displayNames')), words(names.slice(0, 2).join(', '))]
    }),
  )
}
