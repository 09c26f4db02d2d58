import type { EntityDefinition } from '../entityRegistry'
import { validateAutoGearRules } from '../validators/autoGearGlobalRules'
import { validateShoppingCart } from '../validators/shoppingCart'

export default [
  {
    type: 'autoGearGlobalRules',
    stateKey: null,
    shape: 'global',
    settingField: 'rules',
    validator: validateAutoGearRules,
  },
  { type: 'shoppingCart', stateKey: null, shape: 'global', validator: validateShoppingCart },
] satisfies EntityDefinition[]
