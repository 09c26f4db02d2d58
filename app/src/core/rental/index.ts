export { createSubrental, type SubrentalChanges, type SubrentalFields, updateSubrental } from './subrentals'
