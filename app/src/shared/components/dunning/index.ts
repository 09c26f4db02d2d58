export { LetterDialog } from './LetterDialog'
export { LetterSum } from './LetterSum'
export { Letters } from './Letters'
export { SendLetterDialog } from './SendLetterDialog'
