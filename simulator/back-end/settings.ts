import settings from '../../settings/development.json' with { type: 'json' }

/** The simulated back end belongs to the development settings: it knows the accounts, keys and addresses in them. */
export { settings }
