import { fireEvent, render, screen } from '@testing-library/react-native';

import { PayoutMethodList } from '@/areas/earnings/PayoutMethodList';
import { PhBankLogo } from '@/areas/earnings/PhBankLogo';

test('a paused method says so and takes no press', () => {
  const choose = jest.fn();
  render(<PayoutMethodList onChange={choose} pausedMethods={['maya']} value="gcash" />);
  fireEvent.press(screen.getByRole('radio', { name: 'Maya, Paused for now' }));
  expect(choose).not.toHaveBeenCalled();
  fireEvent.press(screen.getByRole('radio', { name: 'InstaPay, Bank account' }));
  expect(choose).toHaveBeenCalledWith('bank_instapay');
  expect(screen.getByRole('radio', { checked: true })).toHaveProp('testID', 'payout-method-gcash');
});

test.each([
  [{ bankCode: ' bdo ' }, 'ph-bank-logo-bdo', 'BDO'],
  [{ logoKey: 'landbank' }, 'ph-bank-logo-landbank', 'LBP'],
  [{ bankCode: '' }, 'ph-bank-logo-bank', 'BNK'],
])('the badge of %j', (props, testID, letters) => {
  render(<PhBankLogo {...props} />);
  const badge = screen.getByTestId(testID, { includeHiddenElements: true });
  expect(badge).toHaveTextContent(letters);
});
