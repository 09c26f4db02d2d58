import { afterEach, describe, expect, it, vi } from 'vitest'
import { formatCurrency, setFormattingLocale, setUserCurrency } from './currency'
import {
  formatDate,
  formatNearDay,
  fromDatetimeLocalValue,
  parseGermanOrIsoDate,
  toDatetimeLocalValue,
} from './dates'
import { formatFileSize } from './fileSize'
import { exportedFileName, formatExportFilename, paperFileName } from './formatExportFilename'
import { toSafeFileName } from './io/fileName'
import { slugifyProjectName } from './slugs'
import { safeDecodeURIComponent } from './uri'

describe('money', () => {
  afterEach(() => {
    setFormattingLocale(undefined)
    setUserCurrency(undefined)
  })
  it('follows the language and the currency of the user', () => {
    setFormattingLocale('de-DE')
    setUserCurrency('CHF')
    expect(formatCurrency(1234.5)).toBe('1.234,50\u00a0CHF')
    expect(formatCurrency(1234.5, 'EUR', { locale: 'en-US', decimals: 0 })).toBe('1,235\u00a0€')
    expect(formatCurrency(8.165, 'EUR', { locale: 'en-US' })).toBe('8.17\u00a0€')
  })
  it('survives missing amounts and unknown currencies', () => {
    expect(formatCurrency(undefined, null, { showSymbol: false })).toBe('0')
    expect(formatCurrency(Number.NaN, 'EUR', { locale: 'en-US' })).toBe('0.00\u00a0€')
    expect(formatCurrency(12.5, 'ABCDE')).toBe('12.50 ABCDE')
  })
})

it.each([
  [0, '0 B'],
  [999, '999 B'],
  [1000, '1.0 KB'],
  [999_999, '1000.0 KB'],
  [1_500_000, '1.5 MB'],
  [2e12, '2000.0 GB'],
])('shows %d bytes as %s', (bytes, text) => {
  expect(formatFileSize(bytes)).toBe(text)
})

it.each([
  ['2024-05-06T10:00:00Z', '2024-05-06'],
  ['06.05.2024', '2024-05-06'],
  ['06.05.27', '2027-05-06'],
  ['06.05.28', '1928-05-06'],
  ['06.05.24 10:00', null],
  ['6.5.2024', null],
  ['13/05/2024', '2024-05-13'],
  ['05/13/2024', '2024-05-13'],
  ['13/13/2024', null],
  ['2024-13-01', null],
])('reads the date %s as %s', (text, day) => {
  vi.useFakeTimers({ now: new Date(2026, 5, 1) })
  expect(parseGermanOrIsoDate(text)).toBe(day)
})

it('keeps days and local times as they are, in every time zone', () => {
  expect(formatDate('2026-03-07')).toBe('7.3.2026')
  expect(formatDate('nonsense')).toBe('')
  expect(['2027-01-04', '2026-12-31', null].map((day) => formatNearDay(day, '2027'))).toEqual([
    '4.1.',
    '31.12.2026',
    '',
  ])
  const local = '2024-05-06T10:30'
  expect(toDatetimeLocalValue(fromDatetimeLocalValue(local))).toBe(local)
  expect([toDatetimeLocalValue('x'), fromDatetimeLocalValue('x')]).toEqual(['', null])
})

it('names exported files after the project and the local day', () => {
  vi.useFakeTimers({ now: new Date(2026, 2, 27, 0, 30) })
  expect(formatExportFilename('', { name: '../Große Fahrt: Teil 2/3' })).toBe(
    'Große Fahrt_ Teil 2_3_2026-03-27',
  )
  expect(formatExportFilename('{date} {projectName}', { name: '$& {date}' })).toBe('2026-03-27 $& {date}')
  expect(formatExportFilename(null, { name: ' . ' }, { fallback: 'gear' })).toBe('gear')
  expect(exportedFileName('', { name: ' ' })).toBe('kelvora_2026-03-27')
  expect(exportedFileName('', { name: 'Große Fahrt '.repeat(20) })).toMatch(/^(Große Fahrt ?)+.*_2026-03-27$/)
  expect(paperFileName({ name: 'Große Fahrt' }, 'Dispo 3/4', '2026-04-01')).toBe(
    'Große Fahrt_Dispo 3_4_2026-04-01',
  )
})

it('cuts and mends file names without losing their extension', () => {
  expect(toSafeFileName(`${'ü'.repeat(300)}.json`)).toMatch(/^ü{100,}\.json$/)
  expect(['..', 'con.txt', 'a\u0000b'].map((name) => toSafeFileName(name))).toEqual([
    'file',
    '_con.txt',
    'a_b',
  ])
})

it('makes addresses of project names', () => {
  expect(['Große Fahrt #2', 'Über-Éclair', '東京', undefined].map(slugifyProjectName)).toEqual([
    'grosse-fahrt-2',
    'ueber-eclair',
    'project',
    'project',
  ])
})

it('decodes addresses without failing', () => {
  expect(['a%20b', '%E0%A4%A', 5].map((value) => safeDecodeURIComponent(value, '?'))).toEqual([
    'a b',
    '?',
    '?',
  ])
})
