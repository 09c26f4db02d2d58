import { expect, it } from 'vitest'
import { withLink } from './withLink'

const link = 'https://example.org/q/a-1_?lang=de'

it.each([
  ['stands there', `Read it here:\n${link}\n\nMira`, false],
  ['ends a sentence', `Read it (${link}).`, false],
  ['has lost a letter', `Read it here:\n${link.slice(0, -1)}\n\nMira`, true],
  ['has a letter too many', `Read it here:\n${link}Mira`, true],
  ['is gone', 'Read it.', true],
])('brings a link whatever was done to the text: it %s', (_, text, isAdded) => {
  expect(withLink(text, link)).toBe(isAdded ? `${text}\n\n${link}` : text)
})
