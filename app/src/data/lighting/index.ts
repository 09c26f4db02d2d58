export * from './fixtureRules'
export * from './fixtureTally'
export * from './gels'
export * from './lightClassification'
