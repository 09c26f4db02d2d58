import { optionalTexts, requiredId, requiredName, validator } from '../../recordCheck'

export const contacts = validator(
  'Contact is not an object',
  requiredId('id', 'Contact has no valid id'),
  requiredName('name', 'Contact has no valid name'),
  optionalTexts(['email', 'phone', 'notes', 'street'], 'Contact has oversized texts'),
)
