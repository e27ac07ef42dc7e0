/** What all operations on prices have in common. */
export const pricing = (operation: string) => {
  const namespace = `/StoreSystems/StoreServices/datatypes/${operation}/1.0/`
  return {
    path: `/mobility/${operation}`,
    account: 'inventoryStrict',
    namespace,
    action: namespace,
    reply: `${operation}Response`,
  } as const
}
