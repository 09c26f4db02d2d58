import { expect, it } from 'vitest'
import { plainNotes } from './plainNotes'

it.each([
  [
    '<b>Car park</b>&nbsp;North<br>Call <a href="https://maps.example/a?b=1&amp;c=2">here</a>',
    'Car park North\nCall here (https://maps.example/a?b=1&c=2)',
  ],
  ['<p>One</p><ul><li>Helmet</li><li>Vest</li></ul>', 'One\nHelmet\nVest'],
  ['<a href="https://a.example/">https://a.example/</a>', 'https://a.example/'],
  ['Batteries < 100 Wh & <Ida>', 'Batteries < 100 Wh & <Ida>'],
  ['Paul Falk <p.falk@example.org>', 'Paul Falk <p.falk@example.org>'],
])('reads the notes %j', (notes, text) => {
  expect(plainNotes(notes)).toBe(text)
})
