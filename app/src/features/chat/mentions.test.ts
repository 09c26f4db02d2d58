import { expect, it } from 'vitest'
import { findCalled, mentions } from './mentions'

const names = ['Anna Falk', 'Anna Kohl', 'bo.berg@film.example']

it.each([
  ['@Anna Falk, when do you come?', ['Anna Falk']],
  ['Ask @anna.', ['Anna Falk', 'Anna Kohl']],
  ['@Annabel knows', []],
  ['@Kohl, and you?', ['Anna Kohl']],
  ['@bo and @Anna Kohl', ['Anna Kohl', 'bo.berg@film.example']],
  ['anna@falk.example', []],
])('“%s” calls %j', (text, called) => {
  expect(names.filter((name) => mentions(text, name, names))).toEqual(called)
})

it.each([
  ['ann', ['Anna Falk', 'Anna Kohl']],
  ['ko', ['Anna Kohl']],
  ['anna k', ['Anna Kohl']],
  ['na', []],
])('“@%s” offers %j', (typed, offered) => {
  expect(findCalled(typed, names)).toEqual(offered)
})
