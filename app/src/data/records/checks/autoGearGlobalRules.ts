import { eachOf, listWithin, requiredId, validator } from '../../recordCheck'

const validateAutoGearRule = validator(
  '[Validation] Auto gear rule is not an object',
  requiredId('id', '[Validation] Auto gear rule missing valid id'),
)

export const autoGearGlobalRules = validator(
  '[Validation] Auto gear global rules data is not an object',
  listWithin('rules', Number.POSITIVE_INFINITY, '[Validation] Auto gear global rules missing rules array'),
  eachOf('rules', validateAutoGearRule),
)
