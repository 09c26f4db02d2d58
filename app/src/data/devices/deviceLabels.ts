import type { Translate } from '@/i18n'
import type { DeviceAttribute } from '@/types'
import { formatDisplayName } from './attributeNames'
import { formatCategoryName } from './deviceCategories'
import type { DeviceTemplate } from './deviceTemplateService'

/** A category or subcategory in the user's language. */
export const categoryLabel = (t: Translate, category: string): string =>
  t(`deviceCategories.${category}`, formatCategoryName(category))

/** An attribute in the user's language; one that the user named keeps that name. */
export const attributeLabel = (t: Translate, { name, displayName }: Partial<DeviceAttribute>): string =>
  t(`deviceAttributes.${name}`, displayName || formatDisplayName(name ?? ''))

export const templateLabel = (t: Translate, { id, name }: DeviceTemplate): string =>
  t(`deviceTemplates.${id}`, name)
