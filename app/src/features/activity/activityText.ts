import type { ActivityRow } from '@/data/collab/activity/activityLogService'
import { maskedValue } from '@/data/collab/activity/redactSensitiveFields'
import type { Translate } from '@/i18n'

/** What somebody did, in words that follow their name. */
export function activityText(t: Translate, { action, target_label, details }: ActivityRow): string {
  const name = target_label || '…'
  const category = details?.categoryLabel || '…'
  const roles: Record<string, string> = {
    editor: t('sharing.roles.editor', 'Editor'),
    viewer: t('sharing.roles.viewer', 'Viewer'),
  }
  switch (action) {
    case 'category_add':
      return t('activityFeed.categoryAdd', 'added the category {name}', { name })
    case 'category_delete':
      return t('activityFeed.categoryDelete', 'removed the category {name}', { name })
    case 'category_rename':
      return t('activityFeed.categoryRename', 'renamed the category {from} to {to}', {
        from: details?.from || '…',
        to: details?.to || '…',
      })
    case 'item_add':
      return t('activityFeed.itemAdd', 'added {name} to {category}', { name, category })
    case 'item_delete':
      return t('activityFeed.itemDelete', 'removed {name} from {category}', { name, category })
    case 'item_edit':
      return t('activityFeed.itemEdit', 'changed {name}', { name })
    case 'version_create':
      return t('activityFeed.versionCreate', 'saved {name}', { name })
    case 'member_add':
      return t('activityFeed.memberAdd', 'joined the project')
    case 'member_remove':
      return t('activityFeed.memberRemove', 'ended the membership of {name}', { name })
    case 'role_change':
      return t('activityFeed.roleChange', 'made {name} {role}', {
        name,
        role: roles[details?.to ?? ''] ?? '…',
      })
    default:
      return name
  }
}

const isEmpty = (value: unknown) => value === undefined || value === null || value === ''

const valueText = (value: unknown): string =>
  isEmpty(value) ? '–' : Array.isArray(value) ? value.filter(Boolean).join(', ') || '–' : String(value)

/** Each changed field with its values; those that not everybody may see only by name. */
export function changedValues(t: Translate, { details }: ActivityRow): { label: string; value: string }[] {
  const labels: Record<string, string> = {
    name: t('activityFeed.field.name', 'Name'),
    quantity: t('activityFeed.field.quantity', 'Quantity'),
    status: t('activityFeed.field.status', 'Status'),
    details: t('activityFeed.field.details', 'Details'),
    notes: t('activityFeed.field.notes', 'Notes'),
    cameraAssignments: t('activityFeed.field.cameras', 'Cameras'),
    providerAssignments: t('activityFeed.field.provider', 'Provider'),
    price: t('activityFeed.field.price', 'Price'),
    unitPrice: t('activityFeed.field.price', 'Price'),
  }
  const statuses: Record<string, string> = {
    needed: t('status.needed', 'Needed'),
    requested: t('status.requested', 'Requested'),
    approved: t('status.approved', 'Approved'),
    canceled: t('status.canceled', 'Canceled'),
  }
  return (details?.fields ?? []).map(({ name, from, to }) => {
    const textOf = (value: unknown) =>
      name === 'status' ? (statuses[String(value)] ?? valueText(value)) : valueText(value)
    const isHidden = from === maskedValue || name === 'providerAssignments'
    return {
      label: labels[name] ?? name,
      value: isHidden ? t('activityFeed.changed', 'changed') : `${textOf(from)} → ${textOf(to)}`,
    }
  })
}
