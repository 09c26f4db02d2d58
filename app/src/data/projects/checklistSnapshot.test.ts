/*
 * Checks that a stripped checklist loses its ticks, keeps entries that are no records, and gets
 * null for a numeric template id.
 */
import { expect, it } from 'vitest'
import { stripChecklistSnapshot } from './checklistSnapshot'

it('hands on a checklist without its ticks', () => {
  const prep = { items: [{ id: '1', checked: true, checkedBy: 'Ida' }, 'x'] }
  expect(stripChecklistSnapshot({ templateId: 5, prep })).toEqual({
    templateId: null,
    prep: { items: [{ id: '1' }, 'x'] },
  })
})
