// What people eat, in words for caterers.

export { dietaryLabel } from './dietaryLabel'
export { foodToAskFor } from './foodToAskFor'
export { withKnownFood } from './withKnownFood'
