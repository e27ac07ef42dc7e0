/** The reply for test stores, which the master data doesn't know. They get the numbers of store 100. */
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
