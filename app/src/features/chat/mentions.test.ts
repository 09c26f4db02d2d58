import { expect, it } from 'vitest'
import { mentions } from './mentions'

const names = ['Anna Falk', 'Anna Kohl', 'bo.berg@film.example']

it.each([
  ['@Anna Falk, when do you come?', ['Anna Falk']],
  ['Ask @anna.', ['Anna Falk', 'Anna Kohl']],
  ['@Annabel knows', []],
  ['@bo and @Anna Kohl', ['Anna Kohl', 'bo.berg@film.example']],
  ['anna@falk.example', []],
])('“%s” calls %j', (text, called) => {
  expect(names.filter((name) => mentions(text, name, names))).toEqual(called)
})
