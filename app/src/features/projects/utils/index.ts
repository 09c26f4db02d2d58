export * from './gearItemOps'
export * from './gearRows'
export * from './gearSummary'
export * from './ownedGear'
