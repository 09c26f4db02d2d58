import type { EntityDefinition } from '../entityRegistry'

const lists = ['scenes', 'shots', 'characters', 'episodes', 'scripts', 'floorPlans']

export default lists.map((type) => ({ type, stateKey: type, shape: 'list' })) satisfies EntityDefinition[]
