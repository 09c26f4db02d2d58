// routes: every address of the application.
import { table } from '../code.mjs'
import { pages } from '../pages.mjs'

export default () =>
  table(
    ['Address', 'Page', 'Feature'],
    pages()
      .map(({ path, title, feature }) => [`\`${path}\``, title, feature ? `\`${feature}\`` : ''])
      .sort(([a], [b]) => a.localeCompare(b, 'en')),
  )
