/*
 * Checks that a removal reads as leaving when actor and target are the same person, and otherwise
 * names the member.
 */
import { expect, it } from 'vitest'
import { translate } from '@/i18n'
import { activityText } from './activityText'

it.each([
  ['ivo', 'left the project'],
  ['mira', 'ended the membership of Ivo'],
])('names a member who is gone, where %s did it: %s', (actor_uid, text) => {
  const line = { action: 'member_remove', actor_uid, target_id: 'ivo', target_label: 'Ivo', names: ['Ivo'] }
  expect(activityText(translate, line as never)).toBe(text)
})
