import settings from '../../settings/development.json' with { type: 'json' }

/** The simulated back end knows the accounts, keys and addresses of the development settings. */
export { settings }
