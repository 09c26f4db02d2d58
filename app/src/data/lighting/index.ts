export * from './fixtureRules'
export * from './fixtureTally'
export * from './lightClassification'
