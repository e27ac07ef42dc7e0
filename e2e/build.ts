import { build } from 'vite'

/** `npm test` has built the app already. */
export default async function () {
  if (!process.env.BUILT) await build({ logLevel: 'error' })
}
