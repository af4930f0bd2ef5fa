export const copyText = jest.fn(async (_text: string) => {});
export const readCopiedPicture = jest.fn(
  async (_jpegQuality: number): Promise<string | null> => null,
);

afterEach(() => {
  copyText.mockReset().mockResolvedValue(undefined);
  readCopiedPicture.mockReset().mockResolvedValue(null);
});
