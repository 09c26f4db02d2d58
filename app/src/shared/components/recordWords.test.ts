import { expect, it } from 'vitest'
import { setLocale, translate } from '@/i18n'
import { describeField, nameOf } from './recordWords'

it('calls a take by its slate and a contract by whoever signs it, as people do', () => {
  const take = { id: 't', scene: '12', slate: '3', take: '3', camera: 'A', lens: '65 mm' }
  expect(nameOf(take)).toBe('Scene 12, slate 3, take 3, A Cam')
  expect(nameOf({ ...take, take: '' })).toBe('Scene 12, slate 3, A Cam')
  expect(nameOf({ id: 'c', camera: 'A' })).toBe('')
  expect(nameOf({ id: 'c', formData: { contractor: { name: 'Tilda Arens' } } })).toBe('Tilda Arens')
})

it.each([
  [{ scene_number: '12', shot_number: '3', action_description: 'Her hand' }, 'Scene 12, shot 3'],
  [{ shot_number: '3' }, 'Shot 3'],
  [{ scene_number: '13', heading: 'EXT. SLIPWAY - DAY' }, '13 EXT. SLIPWAY - DAY'],
  [{ timesheetProjectId: 't', date: '2027-01-04', wrapTime: '18:00' }, '4.1.2027'],
  [{ dataProjectId: 'd', date: '2027-01-04' }, '4.1.2027'],
  [{ date: '2027-01-04', amount: 5 }, ''],
  [{ kind: 'camera', cardLabel: 'A001', sizeGb: 512 }, 'A001'],
])('says which record without a name is meant: %o', (record, name) => {
  expect(nameOf(record)).toBe(name)
})

it('tells what a value holds, also where it only holds others', () => {
  const calls = { '4a622f14-c910-4dc6-a618-a75cf1b33cf1': { note: 'Bring radios' } }
  const payment = { paymentMethod: 'bank_transfer', status: 'paid' }
  const texts = [{ amount: 5, unit: 'km' }, payment, { journey: { amount: 5, photos: [] } }, calls, {}]
  expect(texts.map((value) => describeField(translate, ['details'], value))).toEqual([
    'amount: 5, unit: km',
    'payment method: Bank transfer, status: Paid',
    'journey: amount: 5',
    'note: Bring radios',
    '',
  ])
})

it.each([
  ['body_text', '<div>She <b>waits</b>.</div><div>Rain.</div>', 'She waits.\nRain.'],
  [
    'breaks',
    [
      { startTime: '12:00', endTime: '12:30' },
      { startTime: '16:00', endTime: '16:15' },
    ],
    '12:00–12:30, 16:00–16:15',
  ],
  ['gearUsage', [{ kind: 'gear', refId: 'g', snapshotName: 'Bolt 6', quantity: 2 }], '2× Bolt 6'],
])('says what stands in %s as people read it', (field, value, words) => {
  expect(describeField(translate, [field], value)).toBe(words)
})

it('writes numbers as people of the language read them', async () => {
  await setLocale('de')
  expect(describeField(translate, ['mileageKm'], 1205.6)).toBe('1205,6')
  await setLocale('en')
})
