import { mapRecords, withFields } from '@/shared/utils/shape'
import type { Category, GearItem, ProviderAssignment } from '@/types'

/** Changes what rows say of those who supply them; what stays the same keeps its identity. */
export const mapSuppliers = (
  categories: readonly Category[],
  change: (supplier: ProviderAssignment) => ProviderAssignment,
): Category[] =>
  mapRecords<Category>(categories, (category) =>
    withFields(category, {
      items: mapRecords<GearItem>(category.items, (item) =>
        item.providerAssignments
          ? withFields(item, { providerAssignments: mapRecords(item.providerAssignments, change) })
          : item,
      ),
    }),
  )
