// notifications: what people are told about until they change it in their settings.
import { literalOf, readCode, table } from '../code.mjs'
import { readText } from '../files.mjs'
import { textOf } from '../words.mjs'

const { declared } = readCode('app/src/data/notifications/notificationConfig.ts')
const screen = 'app/src/features/settings/sections/NotificationSettings.tsx'

export default () => {
  const [, sound, duration] = /\{ sound = (\w+), duration = (\d+) \}/.exec(readText(screen)) ?? []
  return table(
    ['Switch', 'What it covers', 'At first'],
    [
      ...literalOf(declared.get('notificationCategories').node.init).map((category) => [
        textOf(`notifications.categories.${category}`),
        textOf(`notifications.categories.${category}Text`),
        'On',
      ]),
      [
        textOf('notifications.settings.sound'),
        'Pickups, returns and the like',
        sound === 'true' ? 'On' : 'Off',
      ],
      [
        textOf('notifications.settings.duration'),
        'What says that something is done',
        `${duration / 1000} seconds`,
      ],
    ],
  )
}
