// Which light is of which kind, and what a floor plan adds up to.

export * from './fixtureRules'
export * from './fixtureTally'
export * from './gels'
export * from './lightClassification'
