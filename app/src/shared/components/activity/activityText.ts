/*
 * Puts the activity log into words. activityText makes the sentence for one feed line, whose names
 * may stand for several folded rows; changedValues goes through the changed fields of a single row
 * and builds a label and a text of old and new value for each, by way of fieldLabel and
 * changeText. All of them get the translator passed in and keep no state, so the same row gives
 * the same words in the same language.
 */
import { isDay } from '@common/wallTime'
import { fieldPathOf } from '@/data/collab/activity/activityEntry'
import type { ActivityRow } from '@/data/collab/activity/activityLogService'
import { maskedValue } from '@/data/collab/activity/redactSensitiveFields'
import { categoryDisplayName } from '@/data/projects'
import type { Translate } from '@/i18n'
import { capitalized, describeField, fieldName } from '@/shared/components/recordWords'
import { formatDate } from '@/shared/utils/dates'
import { isEmpty } from '@/shared/utils/plain'
import type { FeedLine } from './foldEntries'

/** What somebody did, in words that follow their name. */
export function activityText(
  t: Translate,
  { action, actor_uid, target_type, target_id, target_label, details, names }: FeedLine,
): string {
  // A folded line has one name for each of its rows. Above 1, adding and removing items is told
  // with this number instead of a name.
  const count = names.length
  // Rows without a name of their own, such as a shooting period, are known by their day.
  const name = (isDay(target_label) ? formatDate(target_label) : target_label) || '…'
  // Missing categories end as "…", so a sentence never has a gap.
  const sayCategory = (text: string | null | undefined) => categoryDisplayName(t, text ?? '') || '…'
  const category = sayCategory(details?.categoryLabel)
  const part = capitalized(fieldName(t, target_type ?? ''))
  const roles: Record<string, string> = {
    editor: t('sharing.roles.editor', 'Editor'),
    viewer: t('sharing.roles.viewer', 'Viewer'),
  }
  switch (action) {
    case 'category_add':
      return t('activityFeed.categoryAdd', 'added the category {name}', { name: sayCategory(target_label) })
    case 'category_delete':
      return t('activityFeed.categoryDelete', 'removed the category {name}', {
        name: sayCategory(target_label),
      })
    case 'category_rename':
      return t('activityFeed.categoryRename', 'renamed the category {from} to {to}', {
        from: sayCategory(details?.from),
        to: sayCategory(details?.to),
      })
    case 'item_add':
      if (count > 1)
        return t('activityFeed.itemsAdd', 'added {count} things to {category}', { count, category })
      return t('activityFeed.itemAdd', 'added {name} to {category}', { name, category })
    case 'row_add':
      // This asks for target_label because name is never empty: it falls back to "…", which would
      // read as "added … to" something.
      return target_label
        ? t('activityFeed.itemAdd', 'added {name} to {category}', { name, category: part })
        : t('activityFeed.rowAdd', 'added something to {category}', { category: part })
    case 'item_delete':
      if (count > 1)
        return t('activityFeed.itemsDelete', 'removed {count} things from {category}', { count, category })
      return t('activityFeed.itemDelete', 'removed {name} from {category}', { name, category })
    case 'row_delete':
      return target_label
        ? t('activityFeed.itemDelete', 'removed {name} from {category}', { name, category: part })
        : t('activityFeed.rowDelete', 'removed something from {category}', { category: part })
    case 'item_edit':
      return t('activityFeed.itemEdit', 'changed {name}', { name })
    case 'field_edit':
      // A label that is only a day says little about what was changed, so the kind of the row is
      // named instead, as it is when there is no label.
      return t('activityFeed.itemEdit', 'changed {name}', {
        name: target_label && !isDay(target_label) ? name : part,
      })
    case 'version_create':
      return t('activityFeed.versionCreate', 'saved {name}', { name })
    case 'member_add':
      return t('activityFeed.memberAdd', 'joined the project')
    case 'member_remove':
      // The same action covers both cases; only comparing the member with whoever acted tells
      // leaving from being removed.
      if (target_id === actor_uid) return t('activityFeed.memberLeave', 'left the project')
      return t('activityFeed.memberRemove', 'ended the membership of {name}', { name })
    case 'role_change':
      return t('activityFeed.roleChange', 'made {name} {role}', {
        name,
        role: roles[details?.to ?? ''] ?? '…',
      })
    // An action without a case of its own still gives a text: the bare name, or "…".
    default:
      return name
  }
}

/**
 * One digit anywhere makes a part count as an id. Of "lenses.a1.manufacturer" only "lenses" and
 * "manufacturer" reach the label.
 */
const isId = (part: string) => /\d/.test(part)

/** What screens call a field, also one inside others such as "lenses.manufacturer". */
export const fieldLabel = (t: Translate, field: string): string =>
  capitalized(
    field
      .split('.')
      .filter((part) => !isId(part))
      .map((part) => fieldName(t, part))
      .join(', '),
  )

/** "1 → 7". What not everybody may see, and what only the application can read, is said to have changed. */
export function changeText(t: Translate, field: string, from: unknown, to: unknown): string {
  // This has to be settled before any value is put into words, or the mask itself would be shown
  // as a value. One masked side is enough to hold back both.
  const isUntold = from === maskedValue || to === maskedValue || field.endsWith('providerAssignments')
  if (isUntold) return t('activityFeed.changed', 'changed')
  // A dash stands for an empty value and also for one that describeField has no words for, so the
  // arrow has something on both sides.
  const textOf = (value: unknown) => (isEmpty(value) ? '–' : describeField(t, field.split('.'), value) || '–')
  return `${textOf(from)} → ${textOf(to)}`
}

export interface ChangedValue {
  field: string
  label: string
  value: string
  /** What the history knows the field by. */
  path: string
}

/** Each changed field with its values; those that not everybody may see only by name. */
export const changedValues = (
  t: Translate,
  { details, target_type, target_id }: ActivityRow,
): ChangedValue[] =>
  (details?.fields ?? []).map(({ name, from, to }) => ({
    field: name,
    label: fieldLabel(t, name),
    value: changeText(t, name, from, to),
    path: fieldPathOf(target_type, target_id, name),
  }))
