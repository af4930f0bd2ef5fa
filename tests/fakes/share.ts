export const shareText = jest.fn(async (_message: string) => {});

afterEach(() => shareText.mockReset().mockResolvedValue(undefined));
