import { limits, listWithin, optionalTexts, requiredId, requiredName, validator } from '../../recordCheck'

export const templates = validator(
  '[Validation] Template data is not an object',
  requiredId('id', '[Validation] Template missing valid id'),
  requiredName('name', '[Validation] Template missing valid name'),
  listWithin(
    'categories',
    limits.templateCategories,
    '[Validation] Template categories is not an array or exceeds limit',
  ),
  optionalTexts(['description', 'notes', 'lastUsed'], '[Validation] Template contains oversized text fields'),
)
