export const copyText = jest.fn(async (_text: string) => {});

afterEach(() => copyText.mockReset().mockResolvedValue(undefined));
