import {
  eachOf,
  limits,
  listWithin,
  optionalTexts,
  requiredId,
  requiredName,
  rule,
  validator,
} from '../../recordCheck'

const oversized = (field: string) => `[Validation] Shopping cart item has oversized ${field}`

const validateCartItem = validator(
  '[Validation] Shopping cart item is not an object',
  requiredId('productId', '[Validation] Shopping cart item missing valid productId'),
  requiredName('name', '[Validation] Shopping cart item missing valid name'),
  rule(
    '[Validation] Shopping cart item has invalid priceCents',
    ({ priceCents: price }) => typeof price === 'number' && price >= 0 && price <= limits.priceCents,
  ),
  rule(
    '[Validation] Shopping cart item has invalid quantity',
    ({ quantity }) =>
      typeof quantity === 'number' &&
      Number.isInteger(quantity) &&
      quantity >= 1 &&
      quantity <= limits.cartQuantity,
  ),
  optionalTexts(['color'], oversized('color'), limits.name),
  optionalTexts(['size'], oversized('size'), limits.name),
  optionalTexts(['customization'], oversized('customization')),
  optionalTexts(['image'], oversized('image URL')),
)

export const shoppingCart = validator(
  '[Validation] Shopping cart data is not an object',
  listWithin('items', limits.cartItems, '[Validation] Shopping cart items is not an array or exceeds limit'),
  eachOf('items', validateCartItem),
  optionalTexts(['shippingCountry'], '[Validation] Shopping cart has oversized shippingCountry', limits.name),
  optionalTexts(['updatedAt'], '[Validation] Shopping cart has oversized updatedAt'),
)
