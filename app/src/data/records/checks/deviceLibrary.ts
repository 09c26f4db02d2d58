import {
  eachOf,
  limits,
  listWithin,
  optionalTexts,
  requiredId,
  requiredName,
  validator,
} from '../../recordCheck'

const missingIdOrName = '[Validation] Device library item missing valid id or name'

const validateDevice = validator(
  '[Validation] Device library contains invalid item',
  requiredId('id', missingIdOrName),
  requiredName('name', missingIdOrName),
  optionalTexts(
    ['details', 'category', 'dateAdded'],
    '[Validation] Device library item contains oversized text',
  ),
)

export const deviceLibrary = validator(
  '[Validation] Device library data is not an object',
  listWithin('items', limits.devices, '[Validation] Device library items is not an array or exceeds limit'),
  eachOf('items', validateDevice),
)
