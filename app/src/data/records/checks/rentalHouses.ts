import { isRecord } from '@/shared/utils/plain'
import {
  different,
  filledText,
  limits,
  optionalTexts,
  requiredId,
  requiredName,
  rule,
  validator,
} from '../../recordCheck'

export const userRentalHouses = validator(
  '[Validation] User rental house data is not an object',
  requiredId('id', '[Validation] User rental house missing valid id'),
  requiredName('name', '[Validation] User rental house missing valid name'),
  optionalTexts(
    ['email', 'phone', 'website', 'address', 'notes', 'contactPerson'],
    '[Validation] User rental house contains oversized text fields',
  ),
  rule(
    '[Validation] User rental house gear_catalogue is not an array or exceeds limit',
    ({ gear_catalogue: lines }) =>
      lines === undefined || (Array.isArray(lines) && lines.length <= limits.catalogueLines),
  ),
  rule(
    '[Validation] User rental house gear_catalogue contains a non-string/non-object item',
    ({ gear_catalogue: lines }) =>
      !Array.isArray(lines) || lines.every((line) => typeof line === 'string' || isRecord(line)),
  ),
)

export const rentalHouseMergeMap = validator(
  '[Validation] Invalid rental house merge map data',
  filledText('from_house_id', '[Validation] Rental house merge map missing from_house_id'),
  filledText('to_house_id', '[Validation] Rental house merge map missing to_house_id'),
  different('from_house_id', 'to_house_id', '[Validation] Rental house merge map from and to are the same'),
)
