import { expect, it } from 'vitest'
import { getLocale, setLocale, translate, translatePlural } from '.'
import { type Dictionary, textsByKey } from './lookup'

const load = (modules: Record<string, Dictionary>) =>
  Object.fromEntries(
    Object.entries(modules).map(([file, texts]) => [
      file.replace(/^.*\//, ''),
      textsByKey({ [file]: texts }),
    ]),
  )
const placeholders = (text = '') => [...new Set(text.match(/\{+\w+\}+/g))].sort()

const english = load(import.meta.glob<Dictionary>('./en/*.json', { eager: true, import: 'default' }))
const german = load(import.meta.glob<Dictionary>('./de/*.json', { eager: true, import: 'default' }))

it('says everything in both languages', () => {
  expect(Object.keys(german)).toEqual(Object.keys(english))
})

it.each(Object.keys(english))('has the same keys and placeholders in %s', (namespace) => {
  const shape = (texts: Record<string, string> = {}) =>
    Object.fromEntries(
      Object.keys(texts)
        .sort()
        .map((key) => [key, placeholders(texts[key])]),
    )
  expect(shape(german[namespace])).toEqual(shape(english[namespace]))
})

it('switches to German and back, and the last choice wins', async () => {
  const slow = setLocale('de')
  await setLocale('en')
  await slow
  expect(getLocale()).toBe('en')
  await setLocale('de')
  expect(translate('common.redo', 'Redo')).toBe('Wiederholen')
  expect(translate('common.nothingOfTheKind', 'Hello {name}, {{count}}', { name: 'Mia', count: 2 })).toBe(
    'Hello Mia, {{count}}',
  )
  expect(translatePlural('x.items', 1, { one: '{count} item', other: '{count} items' })).toBe('1 item')
  expect(translatePlural('x.items', 3000, { one: '{count} item', other: '{count} items' })).toBe(
    '3.000 items',
  )
  await setLocale('en')
})
