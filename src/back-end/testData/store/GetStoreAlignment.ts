/** The master data does not know the test stores, so they answer as the chain's store 100. */
export const GetStoreAlignmentResponse = {
  businessUnitDetail: [
    {
      businessUnit: {
        number: 100,
        name: 'Store 100',
        glnNumber: [
          {
            number: '0000000001007',
            type: 'STORE',
            dunsNumber: '000000100',
            effectiveDateRange: { start: '2001-01-01T00:00:00.000Z' },
          },
        ],
      },
      facilityDetails: {},
      baseDivision: { number: '1' },
      baseAlignment: {},
      company: {},
      operationDetails: {},
    },
  ],
}
