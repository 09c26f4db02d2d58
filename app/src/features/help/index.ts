export { Tour } from './tours/Tour'
