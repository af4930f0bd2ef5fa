import { useEffect, useState } from 'react';
import { ScrollView } from 'react-native';

import { JobMediaPicker } from '@/areas/media/JobMediaPicker';
import { useJobMediaUploads } from '@/areas/media/useJobMediaUploads';
import { VoiceNoteRecorder } from '@/areas/media/VoiceNoteRecorder';
import { REQUEST_CONFIG_DEFAULTS } from '@/hooks/useRequestConfig';
import { initSecureStorage } from '@/services/storage/secure-storage';

/** The media of a request as a form shows them, with a queue that really uploads. */
function Media() {
  const uploads = useJobMediaUploads({ purpose: 'job_request', backoffMs: [50, 100, 200] });
  return (
    <ScrollView contentContainerStyle={{ gap: 40, paddingHorizontal: 20, paddingVertical: 48 }}>
      <JobMediaPicker uploads={uploads} limits={REQUEST_CONFIG_DEFAULTS.jobMedia} />
      <VoiceNoteRecorder maxSeconds={60} onRecorded={() => {}} startLabel="In the classic look" />
    </ScrollView>
  );
}

export default function MediaOnceSignedIn() {
  const [isReady, setReady] = useState(false);
  useEffect(() => {
    void initSecureStorage().then(() => setReady(true));
  }, []);
  return isReady ? <Media /> : null;
}
